import type { jsPDF } from 'jspdf';
import { once } from '#app/core/platform/once';
import type { DocumentAssetsService } from './document-assets.service';

/** The fonts that a text can ask for. Every reader of PDF files has Helvetica; the others are embedded. */
export type PdfFont = 'helvetica' | 'helvetica-bold' | 'anton' | 'boogaloo';

/** Files below `assets/fonts/`, where `tools/document-fonts.mjs` puts them. */
const files = {
  anton: 'anton.ttf',
  boogaloo: 'Boogaloo-Regular.ttf',
  montserrat: 'Montserrat-Regular.ttf',
  'montserrat-bold': 'Montserrat-Bold.ttf',
  dejavu: 'DejaVuSans.ttf',
  'dejavu-bold': 'DejaVuSans-Bold.ttf',
} as const;
type EmbeddedFont = keyof typeof files;

/**
 * Fonts that step in for letters that a font lacks, the most alike first: Anton has all Latin letters, Montserrat adds
 * Cyrillic, DejaVu Greek and Arabic.
 */
const standIns: Record<PdfFont, readonly EmbeddedFont[]> = {
  helvetica: ['montserrat', 'dejavu'],
  'helvetica-bold': ['montserrat-bold', 'dejavu-bold'],
  anton: ['montserrat-bold', 'dejavu-bold'],
  boogaloo: ['anton', 'montserrat-bold', 'dejavu-bold'],
};

const helveticaLetters = /^[\n -~\u00a0-\u00ff€‘’“”–—…•ŠšŽžŒœŸ]*$/;

/** The writer's reader of TrueType files, which its types leave out. */
interface TrueTypeReader {
  TTFFont: { open(bytes: Uint8Array): { cmap: { unicode: { codeMap: Record<number, number | undefined> } } } };
}

/** Finds the font that can print a text, and embeds it in the documents that need it. */
export class PdfFonts {
  private readonly load = once(async (font: EmbeddedFont) => {
    const bytes = await this.assets.bytes(`assets/fonts/${files[font]}`);
    const { API } = (await import('jspdf')).jsPDF;
    const glyphs = (API as unknown as TrueTypeReader).TTFFont.open(bytes).cmap.unicode.codeMap;
    return { glyphs, data: Array.from(bytes, (byte) => String.fromCharCode(byte)).join('') };
  });

  constructor(private readonly assets: DocumentAssetsService) {}

  /**
   * Sets the wanted font, or the first stand-in with every letter of the text: a name in one font reads better than
   * one with borrowed letters.
   * @returns false when no font has them all
   */
  async select(pdf: jsPDF, text: string, wanted: PdfFont): Promise<boolean> {
    const isBuiltIn = wanted === 'helvetica' || wanted === 'helvetica-bold';
    if (isBuiltIn && helveticaLetters.test(text)) {
      pdf.setFont('helvetica', wanted === 'helvetica' ? 'normal' : 'bold');
      return true;
    }
    const letters = [...pdf.processArabic(text).replaceAll('\n', '')];
    for (const font of isBuiltIn ? standIns[wanted] : [wanted, ...standIns[wanted]]) {
      const { glyphs, data } = await this.load(font);
      if (!letters.every((letter) => glyphs[letter.codePointAt(0)!])) continue;
      if (!pdf.existsFileInVFS(files[font])) {
        pdf.addFileToVFS(files[font], data);
        pdf.addFont(files[font], font, 'normal');
      }
      pdf.setFont(font, 'normal');
      return true;
    }
    return false;
  }
}
