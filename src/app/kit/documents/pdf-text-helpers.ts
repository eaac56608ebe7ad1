/** What the writer of PDF files offers for fitting texts; widths are in the document's units. */
export interface PdfTextDocument {
  getFontSize(): number;
  setFontSize(size: number): unknown;
  getTextWidth(text: string): number;
  splitTextToSize(text: string, width: number): string[];
}

const smallest = 8;

/** Characters that the embedded font can not draw: pictures, symbols of their own, control characters. */
const undrawable =
  /[^\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Arabic}\p{Mark}\p{Number}\p{Punctuation}\p{Zs}\s+=<>~^$£€]/gu;

/** Fits names and titles into the space of a PDF page. */
export const PdfTextHelpers = {
  /** The content of a file as a data address, which documents can embed. */
  blobToData(blob: Blob): Promise<string> {
    return new Promise((resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result as string);
      reader.onerror = () => reject(reader.error);
      reader.readAsDataURL(blob);
    });
  },

  setTextFontSize(document: PdfTextDocument, text: string, startSize: number, maxWidth: number): void {
    shrink(document, startSize, () => document.getTextWidth(text) <= maxWidth);
  },

  setTextFontSizeMultiline(
    document: PdfTextDocument,
    text: string,
    startSize: number,
    maxWidth: number,
    maxLines: number,
  ): void {
    shrink(document, startSize, () => document.splitTextToSize(text, maxWidth).length <= maxLines);
  },

  /** How many lines the text needs in this font size: 1 or 2. The document keeps its own font size. */
  calculateLines(document: PdfTextDocument, text: string, fontSize: number, maxWidth: number): 1 | 2 {
    const before = document.getFontSize();
    document.setFontSize(fontSize);
    const lines = document.getTextWidth(text) <= maxWidth ? 1 : 2;
    document.setFontSize(before);
    return lines;
  },

  // No screen asks for what follows yet

  /** Leaves out what can't be drawn. Names stay whole, whatever their script: "Zoë O'Brien-Smith". */
  getDrawableChars<T extends string | null | undefined>(text: T): T {
    return text?.replace(undrawable, '') as T;
  },
};

function shrink(document: PdfTextDocument, startSize: number, fits: () => boolean): void {
  let size = startSize;
  document.setFontSize(size);
  while (!fits() && size > smallest) document.setFontSize(--size);
}
