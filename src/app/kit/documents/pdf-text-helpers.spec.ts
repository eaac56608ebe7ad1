/*
 * Fits texts in a fake document where a character is as wide as the font size, so the expected
 * sizes can be worked out by hand.
 */
import { PdfTextHelpers } from './pdf-text-helpers';

it('fits texts into the space of a page', () => {
  let size = 0;
  const document = {
    getFontSize: () => size,
    setFontSize: (next: number) => (size = next),
    getTextWidth: (text: string) => text.length * size,
    splitTextToSize: (text: string, width: number) =>
      Array.from({ length: Math.ceil((text.length * size) / width) }, () => ''),
  };
  // Ten characters are 400 wide at size 40; steps of one lead down to 25, the first size that fits
  // into 250.
  PdfTextHelpers.setTextFontSize(document, 'ten chars.', 40, 250);
  expect(size).toBe(25);
  // No text is made smaller than 8 points.
  PdfTextHelpers.setTextFontSize(document, 'ten chars.', 40, 10);
  expect(size).toBe(8);
  PdfTextHelpers.setTextFontSizeMultiline(document, 'ten chars.', 40, 150, 2);
  expect(size).toBe(30);
  expect(PdfTextHelpers.calculateLines(document, 'ten chars.', 20, 150)).toBe(2);
  expect(size).toBe(30);
});

it.each(["Zoë O'Brien-Smith 5/6", 'Олена', 'ليلى'])('leaves the name %s whole', (name) => {
  expect(PdfTextHelpers.getDrawableChars(`${name}🎸`)).toBe(name);
});
