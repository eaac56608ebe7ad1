/*
 * Checks the usernames and number order of the grid service, and how the PDF helpers fit and
 * filter text. A plain object with a font size stands in for the PDF document.
 */
import { TestBed } from '@angular/core/testing';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { AgGridService } from './ag-grid.service';
import { PdfTextHelpers } from './pdf-text-helpers';

// Up to three letters of each name make the username, in lower case. Taken names count whatever
// their case: "MARONE" and "marone1" lead to "marone2".
it.each([
  ['Mary-Ann', "O'Neil", [], 'marone'],
  ['Mary-Ann', "O'Neil", ['MARONE', null, 'marone1'], 'marone2'],
  ['Al', 'Li', [], 'alli'],
  ['...', 'Li', [], ''],
])('proposes a username for %s %s', (first_name, last_name, existing, username) => {
  TestBed.overrideProvider(LocaleService, { useValue: {} });
  expect(TestBed.inject(AgGridService).generateUsername({ first_name, last_name }, existing)).toBe(username);
});

it('keeps cells without a number at the end, whatever the direction', () => {
  // The grid turns the result round itself when descending, which the factor -1 copies.
  const sort = (descending: boolean) =>
    [3, null, 1].sort(
      (one, other) => AgGridService.numberComparator(one, other, null, null, descending) * (descending ? -1 : 1),
    );
  expect(sort(false)).toEqual([1, 3, null]);
  expect(sort(true)).toEqual([3, 1, null]);
});

it('fits texts into the space of a page', () => {
  let size = 0;
  const document = {
    getFontSize: () => size,
    setFontSize: (next: number) => (size = next),
    getTextWidth: (text: string) => text.length * size,
    splitTextToSize: (text: string, width: number) =>
      Array.from({ length: Math.ceil((text.length * size) / width) }, () => ''),
  };
  // Ten characters are 10 × size wide: 250 allows size 25, while 10 would allow 1 and stops at 8.
  PdfTextHelpers.setTextFontSize(document, 'ten chars.', 40, 250);
  expect(size).toBe(25);
  PdfTextHelpers.setTextFontSize(document, 'ten chars.', 40, 10);
  expect(size).toBe(8);
  // Size 40 would take 3 lines (400 / 150), size 30 takes 2.
  PdfTextHelpers.setTextFontSizeMultiline(document, 'ten chars.', 40, 150, 2);
  expect(size).toBe(30);
  // Measured at size 20, after which size 30 is back.
  expect(PdfTextHelpers.calculateLines(document, 'ten chars.', 20, 150)).toBe(2);
  expect(size).toBe(30);
});

it.each(["Zoë O'Brien-Smith 5/6", 'Олена', 'ليلى'])('leaves the name %s whole', (name) => {
  expect(PdfTextHelpers.getDrawableChars(`${name}🎸`)).toBe(name);
});
