/*
 * Checks the text that `CsvExport` writes for single cells and the files it saves. Nothing reaches
 * the disk: the functions for object URLs and the click on the link are replaced, and the click
 * puts the name and the blob into `saved`, which the tests read after awaiting the download.
 */
import { TestBed } from '@angular/core/testing';
import { CsvExport } from './csv-export';

describe('CsvExport', () => {
  let saved: { name: string; blob: Blob } | undefined;

  beforeEach(() => {
    saved = undefined;
    let blob: Blob;
    URL.createObjectURL = vi.fn((object: Blob) => {
      blob = object;
      return 'blob:csv';
    }) as typeof URL.createObjectURL;
    URL.revokeObjectURL = vi.fn();
    // A `function`, not an arrow, because `this` has to be the clicked link, whose `download`
    // holds the file name.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      saved = { name: this.download, blob };
    });
  });

  afterEach(() => vi.restoreAllMocks());

  it('quotes what needs it and keeps cells from being read as formulas, dates or numbers', () => {
    // Pairs of a cell and its expected text. The text "-5" gets an apostrophe, but the number -5
    // can't be a formula and stays. The address in `excelText` has characters outside the harmless
    // form, so it gets the apostrophe and then doubled quotes.
    const cells: [string | number | null, string][] = [
      ['plain', 'plain'],
      ['a, "b"', '"a, ""b"""'],
      ['two\nlines', '"two\nlines"'],
      ['=SUM(A1)', "'=SUM(A1)"],
      ['-5', "'-5"],
      [-5, '-5'],
      [null, ''],
      ['3/4', '="3/4"'],
      ['1-2', '="1-2"'],
      ['5E1', '="5E1"'],
      ['0123', '="0123"'],
      ['4 P', '="4 P"'],
      ['Mar 3', '="Mar 3"'],
      ['3 May', '="3 May"'],
      ['4E', '4E'],
      ['4P', '4P'],
      ['Maple 3', 'Maple 3'],
      ['1234', '1234'],
      [CsvExport.excelText('12/05/2024 09:30'), '="12/05/2024 09:30"'],
      [CsvExport.excelText('a@b.de'), `"'=""a@b.de"""`],
      [CsvExport.excelText(0), ''],
    ];
    for (const [cell, written] of cells) {
      expect(CsvExport.generateCsv(['h'], [[cell]])).toBe(`h\n${written}`);
    }
  });

  it('saves records by dotted paths, with a byte-order mark and line ends for spreadsheets', async () => {
    await TestBed.inject(CsvExport).downloadCsv(
      [
        { user: { name: 'Zoë' }, n: 1 },
        { user: null, n: 2 },
      ],
      'Battle results',
      ['user.name', 'n'],
    );
    expect(saved?.name).toBe('Battle results.csv');
    const bytes = new Uint8Array(await saved!.blob.arrayBuffer());
    // Compared as bytes because `TextDecoder` drops a leading byte-order mark, so the text below
    // starts at "name".
    expect([...bytes.slice(0, 3)]).toEqual([0xef, 0xbb, 0xbf]);
    expect(new TextDecoder().decode(bytes)).toBe('name,n\r\nZoë,1\r\n,2');
  });

  it('lets no name become a formula: in a header, in a list or after a carriage return', async () => {
    const records = [{ classes: ['=1+1', '4B'], name: 'Al\r=2+2' }];
    await TestBed.inject(CsvExport).downloadCsv(records, 'a', undefined, ['@Oak', 'Name']);
    expect(await saved!.blob.text()).toContain(`"'@Oak","Name"\r\n"'=1+1,4B","Al\r=2+2"`);
  });

  it('gives every file its ending', async () => {
    // Only a known ending after a name without other dots is replaced; "Mr. Smith" and the date
    // keep theirs.
    const names = { 'report.txt': 'report.csv', 'report.csv': 'report.csv', 'Mr. Smith': 'Mr. Smith.csv' };
    for (const [given, name] of Object.entries({ ...names, 'results 12.05.2024': 'results 12.05.2024.csv' })) {
      await TestBed.inject(CsvExport).downloadCsv([{ a: 1 }], given, undefined, ['A "B"']);
      expect(saved?.name).toBe(name);
    }
  });
});
