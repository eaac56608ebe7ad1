import { inject, Service } from '@angular/core';
import { once } from '#app/core/platform/once';
import { DocumentAssetsService, isJpeg, type PictureSource } from './document-assets.service';
import { PdfDocument } from './pdf-document';
import { type PdfFont, PdfFonts } from './pdf-fonts';

export interface PdfOptions {
  /** By default Helvetica. */
  font?: PdfFont;
  /** Width and height; a unit is then a point, as for font sizes. By default A4 upright, measured in millimetres. */
  pageSize?: readonly [width: number, height: number];
}

/** Begins PDF files. The library, fonts and pictures are fetched when they are first needed, and once. */
@Service()
export class PdfWriterService {
  private readonly assets = inject(DocumentAssetsService);
  private readonly fonts = new PdfFonts(this.assets);
  private readonly assetAsJpeg = once((path: string) => this.asJpeg(path));

  /** A document of one empty page. */
  async create({ font = 'helvetica', pageSize }: PdfOptions = {}): Promise<PdfDocument> {
    const { jsPDF } = await import('jspdf');
    const pdf = new jsPDF({
      compress: true,
      putOnlyUsedFonts: true,
      unit: pageSize ? 'pt' : 'mm',
      format: pageSize ? [...pageSize] : 'a4',
      orientation: pageSize && pageSize[0] > pageSize[1] ? 'landscape' : 'portrait',
    });
    return new PdfDocument(
      pdf,
      font,
      this.fonts,
      (source) => (typeof source === 'string' ? this.assetAsJpeg(source) : this.asJpeg(source)),
      (path) => this.assets.bytes(path),
    );
  }

  /** A JPEG goes into a document as it is; any other picture would be unpacked and packed anew for each. */
  private async asJpeg(source: PictureSource): Promise<Uint8Array> {
    const bytes = await this.assets.bytes(source);
    if (isJpeg(bytes)) return bytes;
    const picture = await createImageBitmap(new Blob([bytes]));
    const canvas = Object.assign(document.createElement('canvas'), { width: picture.width, height: picture.height });
    const pen = canvas.getContext('2d', { willReadFrequently: true })!;
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, canvas.width, canvas.height);
    pen.drawImage(picture, 0, 0);
    picture.close();
    // `toBlob` works only while the browser is idle, which it hardly is with a bar of progress on a slow device.
    const [, base64] = canvas.toDataURL('image/jpeg', 0.85).split(',');
    if (!base64) throw new Error('The picture could not be encoded');
    const jpeg = atob(base64);
    return new Uint8Array(jpeg.length).map((_, place) => jpeg.charCodeAt(place));
  }
}
