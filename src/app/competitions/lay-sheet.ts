import type { PdfDocument } from '#app/kit/documents/pdf-document';

/** Width divided by height of the pictures that show the product's name. */
const nameShape = 540 / 110;

interface SheetHead {
  /** Set for sheets in reduced colours, which are white at the top and need a dark name. */
  reduced?: boolean;
  /** Top and height of the product's name, in the page's own units. The defaults are those of A4 sheets. */
  y?: number;
  height?: number;
}

/**
 * Covers the page with a background picture and sets the product's name at its top: `tools/assets` draws these pictures
 * without one.
 */
export async function laySheet(
  pdf: PdfDocument,
  path: string,
  { reduced = false, y = 14, height = 13.2 }: SheetHead = {},
): Promise<void> {
  const width = height * nameShape;
  await pdf.picture(path);
  await pdf.drawing(`assets/logo/print-name${reduced ? '-on-white' : ''}.png`, {
    x: (pdf.width - width) / 2,
    y,
    width,
    height,
  });
}
