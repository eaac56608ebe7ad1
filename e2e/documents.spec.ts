import type { Page } from '@playwright/test';
import { strFromU8, unzipSync, unzlibSync } from 'fflate';
import { download, pageCount } from './pressing.ts';
import { expect, signIn, test } from './stage.ts';

async function make(page: Page, name: string, within = 'qlv-document-gallery'): Promise<Buffer> {
  return (await download(page.locator(within).getByRole('button', { name }), 120_000)).bytes;
}

/** The lines of a PDF file with one embedded font, as they stand on the page from left to right. */
function printedLines(pdf: Uint8Array): string[] {
  const streams = [...strFromU8(pdf, true).matchAll(/FlateDecode\s*>>\s*stream\n(.*?)\nendstream/gs)];
  const content = streams.map(([, packed]) => strFromU8(unzlibSync(Buffer.from(packed, 'latin1')), true)).join('\n');
  const letters = new Map([...content.matchAll(/<(\w{4})><(\w{4})>/g)].map(([, glyph, code]) => [glyph, code]));
  return [...content.matchAll(/<(\w+)> Tj/g)].map(([, glyphs]) =>
    glyphs.replace(/.{4}/g, (glyph) => String.fromCharCode(parseInt(letters.get(glyph) ?? '', 16))),
  );
}

test('certificates, an archive, a deck, a picture and a spreadsheet are saved', async ({ page, stage }) => {
  test.slow();
  await signIn(page, stage.service, 'staff@quilvo.example', 'Staff123');
  const fonts: string[] = [];
  page.on('request', (request) => request.url().endsWith('.ttf') && fonts.push(request.url()));
  await page.goto('/admin/components');
  await expect(page.getByRole('heading', { name: 'Documents' })).toBeVisible({ timeout: 45_000 });
  expect(fonts).toEqual([]);

  await test.step('a font that does not arrive is told, and fetched at the next try', async () => {
    await page.route('**/anton.ttf', (route) => route.abort(), { times: 1 });
    await page.getByRole('button', { name: '30 certificates as PDF' }).click();
    await expect(page.locator('mat-dialog-container')).toBeVisible({ timeout: 30_000 });
    await page.locator('mat-dialog-container').getByRole('button').last().click();
    fonts.length = 0;
  });

  const pdf = await make(page, '30 certificates as PDF');
  expect(pageCount(pdf)).toBe(30);
  // The certificates share their pictures.
  expect(pdf.toString('latin1').match(/DCTDecode/g)).toHaveLength(2);
  expect(pdf.length).toBeLessThan(2_000_000);

  const certificates = unzipSync(await make(page, '300 certificates as ZIP'));
  expect(Object.keys(certificates)).toHaveLength(300);
  // Ten names come 30 times each. This one is "Mila Tarn 4/5", and no file may have a slash in its name.
  expect(certificates).toHaveProperty(['Mila Tarn 4_5 (30).pdf']);
  for (const name of ['Łucja Żółkiewska', 'Олена Їжакевич', 'Nguyễn Thị Hường']) {
    expect(printedLines(certificates[`${name}.pdf`])).toEqual([name]);
  }
  // The letters of the Arabic name are joined, and its first one stands at the right end.
  expect(printedLines(certificates['ليلى عبد الله.pdf'])[0]).toMatch(/ \ufef0\ufee0\ufef4\ufedf$/);
  expect(fonts).toEqual([...new Set(fonts)]);

  const deck = unzipSync(await make(page, 'Deck'));
  expect(deck).toHaveProperty(['ppt/slides/slide2.xml']);
  expect(strFromU8(deck['ppt/slides/_rels/slide1.xml.rels'])).toContain('?from=deck&amp;slide=1"');

  // The file begins as JPEG files do.
  expect((await make(page, 'Picture of the tiles')).toString('hex', 0, 2)).toBe('ffd8');
  expect((await make(page, 'Download CSV', 'qlv-data-gallery')).toString()).toMatch(/^\ufeff"\w.*\r\n"\w/);
});
