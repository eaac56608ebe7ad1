import { inject, Service } from '@angular/core';
import { laySheet } from '#app/competitions/lay-sheet';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { type PdfOptions, PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { writeZip } from '#app/kit/documents/zip';

export interface PodiumCertificate {
  /** Path of the picture behind the texts; `tools/assets/podium-certificates.mjs` draws it. */
  background: string;
  recipient: string;
  /** The battle, group or tournament in which the place was won. */
  occasion: string;
  /** Set when the picture has room for two lines of `occasion`. */
  twoLines?: boolean;
  dates: string;
  /** Name of the certificate's file in a ZIP, with its ending. */
  fileName: string;
  folder?: string;
}

/** Certificates of battles and of tournaments are laid out in different ways. All measures are in millimetres. */
export interface PodiumLayout {
  occasionWidth: number;
  /** Where the text stands if it takes one line, measured from the top. */
  occasionBaseline: number;
  /** The dates are printed in the font size of this text. */
  datesLike: 'recipient' | 'occasion';
}

interface PodiumPrintOptions {
  /** Name of the downloaded file, without its ending. */
  name: string;
  layout: PodiumLayout;
  reduced: boolean;
  /** True makes one PDF of all certificates, false a ZIP with one PDF for each. */
  singleFile: boolean;
}

export const inkOf = (reduced: boolean): string => (reduced ? '#000000' : '#501a80');

/** Prints the certificates for first, second and third places. */
@Service()
export class PodiumPrinter {
  private readonly store = inject(AppStore);
  private readonly pdfs = inject(PdfWriterService);
  private readonly files = inject(FileSaverService);

  /** Makes an empty document in the font of battles or, for schools in Viet Nam, in one that has their letters. */
  createDoc(pageSize?: PdfOptions['pageSize']): Promise<PdfDocument> {
    return this.pdfs.create({ font: this.store.org?.country === 'Viet Nam' ? 'anton' : 'boogaloo', pageSize });
  }

  /** Saves the certificates as one file. If a picture or font can't be loaded, this rejects and saves nothing. */
  async save(certificates: readonly PodiumCertificate[], options: PodiumPrintOptions): Promise<void> {
    if (options.singleFile) return this.files.save(await this.print(certificates, options), `${options.name}.pdf`);
    const entries = certificates.map((certificate) => ({
      name: certificate.fileName,
      folders: certificate.folder ? [certificate.folder] : [],
      content: () => this.print([certificate], options),
    }));
    return this.files.save(await writeZip(entries), `${options.name}.zip`);
  }

  private async print(certificates: readonly PodiumCertificate[], options: PodiumPrintOptions): Promise<Blob> {
    const pdf = await this.createDoc();
    for (const [index, certificate] of certificates.entries()) {
      if (index) pdf.addPage();
      await drawCertificate(pdf, certificate, options);
    }
    return pdf.toBlob();
  }
}

async function drawCertificate(
  pdf: PdfDocument,
  { background, recipient, occasion, twoLines, dates }: PodiumCertificate,
  { layout, reduced }: PodiumPrintOptions,
): Promise<void> {
  const color = inkOf(reduced);
  const write = (text: string, place: { x: number; y: number; wrap: number; maxLines: number; align?: 'center' }) =>
    pdf.text(text.toUpperCase(), { ...place, size: 32, color });

  await laySheet(pdf, background, { reduced });
  const lines = twoLines ? { y: 242, maxLines: 2 } : { y: layout.occasionBaseline, maxLines: 1 };
  const sizes = {
    recipient: await write(recipient, { x: 105, y: 176, align: 'center', wrap: 178.5, maxLines: 1 }),
    occasion: await write(occasion, { x: 13, wrap: layout.occasionWidth, ...lines }),
  };
  await pdf.text(dates, { x: 13, y: 284, size: sizes[layout.datesLike], color, wrap: 147 });
}
