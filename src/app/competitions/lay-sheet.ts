import type { PdfDocument } from '#app/kit/documents/pdf-document';

/** Width to height of the pictures of the name. */
const nameShape = 540 / 110;

interface SheetHead {
  /** The sheet is white at its head. */
  reduced?: boolean;
  /** Top and height of the product's name, in the page's units; by default those of A4 sheets. */
  y?: number;
  height?: number;
}

/** Covers the page with a sheet, and sets the edition's name at its head: `tools/assets` draws the sheets without one. */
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
