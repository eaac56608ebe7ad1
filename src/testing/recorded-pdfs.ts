import type { Provider } from '@angular/core';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import type { PdfText } from '#app/kit/documents/pdf-document';
import { PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { readZip } from '#app/kit/documents/zip';

/** Stands in for the writer of PDF files, the saver and the teachers' log, and keeps what they were given. */
export function recordedPdfs() {
  /** The pages that were drawn: for each its picture's path, then its texts. */
  const pages: string[][] = [];
  const text = vi.fn(async (words: string, { size }: PdfText) => (pages.at(-1)?.push(words), size));
  const picture = vi.fn(async (path: string) => void pages.push([path]));
  const create = vi.fn(async () => ({ addPage: vi.fn(), drawing: vi.fn(), picture, text, toBlob: () => new Blob() }));
  const save = vi.fn<FileSaverService['save']>();
  const log = vi.fn();
  const providers: Provider[] = [
    { provide: PdfWriterService, useValue: { create } },
    { provide: FileSaverService, useValue: { save } },
    { provide: TeacherActionsLogService, useValue: { logCertificateDownload: log } },
  ];
  const savedEntries = async () =>
    (await readZip(save.mock.calls[0][0])).map(({ folders, name }) => [...folders, name].join('/'));
  return { providers, pages, text, picture, create, save, log, savedEntries };
}
