import { inject, Service } from '@angular/core';
import { laySheet } from '#app/competitions/lay-sheet';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { type PdfOptions, PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { writeZip } from '#app/kit/documents/zip';

export interface PodiumCertificate {
  /** Path of the sheet; `tools/assets/podium-certificates.mjs` leaves the places of the texts empty. */
  background: string;
  recipient: string;
  /** The battle, group or tournament in which the place was won. */
  occasion: string;
  /** The sheet has room for two lines of the occasion. */
  twoLines?: boolean;
  dates: string;
  /** In an archive; with its ending. */
  fileName: string;
  folder?: string;
}

/** Where the sheets of battles and of tournaments differ, in millimetres. */
export interface PodiumLayout {
  occasionWidth: number;
  /** Of an occasion in one line. */
  occasionBaseline: number;
  /** The dates are printed in the size that this text got. */
  datesLike: 'recipient' | 'occasion';
}

interface PodiumPrintOptions {
  /** Without its ending. */
  name: string;
  layout: PodiumLayout;
  reduced: boolean;
  /** One PDF of many pages; else a ZIP of one PDF for each certificate. */
  singleFile: boolean;
}

export const inkOf = (reduced: boolean): string => (reduced ? '#000000' : '#501a80');

/** Prints the certificates for first, second and third places. */
@Service()
export class PodiumPrinter {
  private readonly store = inject(AppStore);
  private readonly pdfs = inject(PdfWriterService);
  private readonly files = inject(FileSaverService);

  /** An empty document in the competitions' font, or in one with Vietnamese letters. */
  createDoc(pageSize?: PdfOptions['pageSize']): Promise<PdfDocument> {
    return this.pdfs.create({ font: this.store.org?.country === 'Viet Nam' ? 'anton' : 'boogaloo', pageSize });
  }

  /** Rejects when a picture or font is not to be had; nothing is saved then. */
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
