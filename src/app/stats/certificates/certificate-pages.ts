/*
 * Draws one certificate of either kind, looked up by `CertificateKind`: first the picture, then
 * the name and date on top, and for a status also the speed.
 */
import { DateFactory } from '#app/core/display/date-factory';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { type Certificate, CertificateKind, certifiedStatuses, type ColorType } from './certificate-records';

/**
 * Writes the texts of one certificate on the last page. Places are in millimetres, sizes of letters in points.
 * `tools/assets/certificates.mjs` draws the pictures behind them.
 */
type DrawCertificate = (pdf: PdfDocument, record: Certificate, name: string, colour: ColorType) => Promise<void>;

const day = (seconds: number | undefined) => DateFactory.unix(Number(seconds)).format('D MMM YYYY');

/**
 * Resolves to what `pdf.text` returns, which the status page uses as the letter size of the speed.
 */
const writeName = (pdf: PdfDocument, name: string, y: number, shareOfWidth: number) =>
  pdf.text(name, { x: pdf.width / 2, y, size: 28, align: 'center', fit: shareOfWidth * pdf.width, wrap: pdf.width });

export const certificatePages: Record<CertificateKind, DrawCertificate> = {
  async [CertificateKind.Status](pdf, record, name, colour) {
    const file = certifiedStatuses[record.this_status ?? '']?.file;
    await pdf.picture(`assets/certificates/vorlstatus/${colour}-colour/${file}.jpg`);
    const size = await writeName(pdf, name, 100, 0.7);
    // The speed at the level-up is in milliseconds, the average in seconds: 3500 gives 3.5. A
    // missing speed gives NaN and an unrecorded one 0, so both fall back to the average. If that
    // is missing too, no speed is printed.
    const seconds = Number(record.levelup_speed) / 1000 || Number(record.best_average_time);
    if (seconds) await pdf.text(`${seconds.toFixed(2)} s/q`, { x: 30, y: pdf.height - 88, size, fit: 44 });
    await pdf.text(day(record.levelup_timestamp), { x: 85, y: pdf.height - 90, size: 22, fit: 47 });
  },

  async [CertificateKind.GoneGreen](pdf, record, name, colour) {
    await pdf.picture(`assets/certificates/gone-green/${colour}-colour/gone-green-certificate.jpg`);
    await writeName(pdf, name, 156, 0.8);
    await pdf.text(day(record.greenHeatmap?.timestamp), { x: 30, y: pdf.height - 82, size: 22, fit: 47 });
  },
};
