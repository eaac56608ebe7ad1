import type { jsPDF } from 'jspdf';
import { CanvasText } from './canvas-text';
import type { PictureSource } from './document-assets.service';
import type { PdfFont, PdfFonts } from './pdf-fonts';
import { type PdfTextDocument, PdfTextHelpers } from './pdf-text-helpers';

/** Places and widths are in the page's units, from its top left corner. */
export interface PdfText {
  x: number;
  /** Place of the first line's baseline. */
  y: number;
  /** Points. */
  size: number;
  /** Which part of a line stands at `x`; by default the left end. */
  align?: 'left' | 'center' | 'right';
  /** "#rrggbb"; by default black. */
  color?: string;
  /** The font of the text; by default that of the document. */
  font?: PdfFont;
  /** The size is lowered, down to 8, until the text is no wider than this. */
  fit?: number;
  /** Lines break at this width. */
  wrap?: number;
  /** With `wrap`: the size is lowered further, down to 8, until the text takes no more lines than this. */
  maxLines?: number;
}

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Emoji, invisible marks and the vowel signs and stretching strokes of Arabic, which the writer can't place. */
const unprintable =
  /(?![©®™])\p{Extended_Pictographic}|[\p{Emoji_Modifier}\p{Cf}]|\u0640|[\u064b-\u0652]|\ufe0f|[^\P{Cc}\n]/gu;
const beginsRightToLeft = /^\P{L}*[\p{Script=Arabic}\p{Script=Hebrew}]/u;
const shareLeftOfX = { left: 0, center: 0.5, right: 1 };

/** A PDF file in the making; `PdfWriterService` begins one. All is drawn on the last page. Await each step. */
export class PdfDocument {
  readonly width: number;
  readonly height: number;
  private readonly pictureNames = new Map<Uint8Array, string>();

  constructor(
    private readonly pdf: jsPDF,
    private readonly font: PdfFont,
    private readonly fonts: PdfFonts,
    private readonly jpegOf: (source: PictureSource) => Promise<Uint8Array>,
    private readonly bytesOf: (path: string) => Promise<Uint8Array>,
  ) {
    this.width = pdf.internal.pageSize.getWidth();
    this.height = pdf.internal.pageSize.getHeight();
  }

  addPage(): void {
    this.pdf.addPage();
  }

  /**
   * Draws a picture over the whole page, or into a box. What is clear in it becomes white. An asset is embedded once.
   */
  async picture(
    source: PictureSource,
    box: Box = { x: 0, y: 0, width: this.width, height: this.height },
  ): Promise<void> {
    const jpeg = await this.jpegOf(source);
    const name = this.pictureNames.get(jpeg) ?? `picture-${this.pictureNames.size}`;
    this.pictureNames.set(jpeg, name);
    this.pdf.addImage(jpeg, 'JPEG', box.x, box.y, box.width, box.height, name);
  }

  /** Draws a PNG of a few colours, such as a logo. Where it is clear, what was drawn before shows. */
  async drawing(path: string, { x, y, width, height }: Box): Promise<void> {
    this.pdf.addImage(await this.bytesOf(path), 'PNG', x, y, width, height, path, 'FAST');
  }

  /**
   * Prints a text of any script: where the font lacks a letter, another steps in.
   * @returns the size that it was printed in
   */
  async text(
    text: string,
    { x, y, size, align = 'left', color = '#000000', font, fit, wrap, maxLines }: PdfText,
  ): Promise<number> {
    const whole = printable(text);
    const metrics = await this.metricsFor(whole, font);
    PdfTextHelpers.setTextFontSize(metrics, whole, size, fit ?? Infinity);
    if (wrap && maxLines)
      PdfTextHelpers.setTextFontSizeMultiline(metrics, whole, metrics.getFontSize(), wrap, maxLines);
    const lines = wrap ? metrics.splitTextToSize(whole, wrap) : whole.split('\n');
    const step = (metrics.getFontSize() * this.pdf.getLineHeightFactor()) / this.pdf.internal.scaleFactor;
    for (const [index, line] of lines.entries()) {
      const left = x - metrics.getTextWidth(line) * shareLeftOfX[align];
      const baseline = y + index * step;
      if (metrics instanceof CanvasText) {
        const { data, width, height, ascent } = metrics.draw(line, color);
        this.pdf.addImage(data, 'PNG', left, baseline - ascent, width, height, undefined, 'FAST');
      } else {
        this.pdf.setTextColor(color).text(line, left, baseline, {
          isInputVisual: false,
          isOutputVisual: true,
          isInputRtl: beginsRightToLeft.test(whole),
          isOutputRtl: false,
          isSymmetricSwapping: true,
        });
      }
    }
    return metrics.getFontSize();
  }

  /** The width of one line as `text` would print it. */
  async widthOf(text: string, size: number, font?: PdfFont): Promise<number> {
    const metrics = await this.metricsFor(text, font);
    metrics.setFontSize(size);
    return metrics.getTextWidth(printable(text));
  }

  /** What `PdfTextHelpers` measures with: the font that this text would be printed in. It holds until the next text. */
  async metricsFor(text: string, font = this.font): Promise<PdfTextDocument> {
    if (await this.fonts.select(this.pdf, printable(text), font)) return this.pdf;
    return new CanvasText(this.pdf.internal.scaleFactor, font === 'helvetica' ? 'normal' : 'bold');
  }

  toBlob(): Blob {
    return this.pdf.output('blob');
  }
}

/**
 * Letters and their accents become one character each, as fonts draw them. The last word of "Abd Allah" is kept from
 * becoming one sign, which no embedded font has.
 */
function printable(text: string): string {
  return text
    .normalize('NFC')
    .replaceAll('\t', ' ')
    .replace(unprintable, '')
    .replace(/\u0627(?=\u0644\u0644\u0647)/g, '$&\u200c');
}
