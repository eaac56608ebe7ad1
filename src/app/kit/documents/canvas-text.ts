import type { PdfTextDocument } from './pdf-text-helpers';

/** Pixels for each point, enough to be sharp in print. */
const density = 4;

/** Breaks a text at its spaces into lines that fit; a word that doesn't fit stays whole, on a line of its own. */
export function wrapText(text: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = [];
  for (const word of text.split(' ')) {
    const longer = `${lines.at(-1)} ${word}`;
    if (lines.length && fits(longer)) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}

/** Measures and draws with the device's own fonts, for scripts that no embedded font has, such as Chinese or Hindi. */
export class CanvasText implements PdfTextDocument {
  private readonly pen = document.createElement('canvas').getContext('2d')!;
  private size = 16;

  /** @param pointsPerUnit how many points one unit of the document has */
  constructor(
    private readonly pointsPerUnit: number,
    private readonly weight: 'normal' | 'bold',
  ) {}

  getFontSize(): number {
    return this.size;
  }

  setFontSize(size: number): void {
    this.size = size;
  }

  getTextWidth(text: string): number {
    this.setFont();
    return this.pen.measureText(text).width / density / this.pointsPerUnit;
  }

  splitTextToSize(text: string, width: number): string[] {
    return text.split('\n').flatMap((paragraph) => wrapText(paragraph, (line) => this.getTextWidth(line) <= width));
  }

  /**
   * Draws one line on a clear ground. Its measures are in the document's units, `ascent` from the top to the baseline.
   */
  draw(line: string, color: string): { data: string; width: number; height: number; ascent: number } {
    const { canvas } = this.pen;
    const pixelsPerUnit = density * this.pointsPerUnit;
    // Room for the tallest letters above the baseline, and for the deepest below it.
    const ascent = this.size * density * 1.3;
    canvas.width = Math.ceil(this.getTextWidth(line) * pixelsPerUnit) || 1;
    canvas.height = Math.ceil(ascent * 1.4);
    this.setFont();
    this.pen.fillStyle = color;
    this.pen.fillText(line, 0, ascent);
    return {
      data: canvas.toDataURL('image/png'),
      width: canvas.width / pixelsPerUnit,
      height: canvas.height / pixelsPerUnit,
      ascent: ascent / pixelsPerUnit,
    };
  }

  private setFont(): void {
    this.pen.font = `${this.weight} ${this.size * density}px sans-serif`;
  }
}
