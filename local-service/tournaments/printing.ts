import { zipSync } from 'fflate';
import type { CertificateColour } from '#app/core/net/endpoints/tournament/viru-records';
import { FileReply } from '#local/http/calls';
import { certificate, daysOf, fontFile, png, sheet } from '#local/tournaments/artwork';
import { type Tournament } from '#local/tournaments/events';

export interface Award {
  readonly name: string;
  /** What it is for, such as "2nd place, Class Leaderboard". */
  readonly reason: string;
}

type Line = readonly [text: string, y: number, size: number];

/**
 * Drawings that were turned into pictures for PDFs. This takes a second each, too long to be done for each file of a
 * pack.
 */
const pictures = new Map<string, object>();

/** A PDF whose pages show the same drawing, each with its own centred lines on it. */
export async function printed(drawing: string, pages: readonly (readonly Line[])[] = [[]]): Promise<Uint8Array> {
  const { jsPDF } = await import('jspdf');
  const file = new jsPDF({ unit: 'pt', format: 'a4', compress: true });
  const picture = Buffer.from(await png(drawing, 1190)).toString('base64');
  const reader = file as unknown as { processPNG(...input: unknown[]): object };
  const read = reader.processPNG.bind(file);
  reader.processPNG = (...input) => {
    const known = pictures.get(drawing) ?? read(...input);
    pictures.set(drawing, known);
    return { ...known };
  };
  file.setFont('helvetica', 'bold').setTextColor('#170a2b');
  // The font that every PDF reader has knows only the letters of western Europe.
  if (pages.flat().some(([text]) => /[^ -ÿ]/.test(text))) {
    file.addFileToVFS('names.ttf', fontFile('dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf').toString('base64'));
    file.addFont('names.ttf', 'names', 'normal');
    file.setFont('names', 'normal');
  }
  for (const [number, lines] of pages.entries()) {
    if (number) file.addPage();
    file.addImage(`data:image/png;base64,${picture}`, 'PNG', 0, 0, sheet.width, sheet.height, 'drawing', 'FAST');
    for (const [words, y, size] of lines) {
      const text = words.normalize();
      // The lines on the sheet are 415 points long.
      file.setFontSize(Math.min(size, 415 / file.getStringUnitWidth(text)));
      file.text(text, sheet.width / 2, y, { align: 'center' });
    }
  }
  return new Uint8Array(file.output('arraybuffer'));
}

export const zipped = (files: Record<string, Uint8Array>): FileReply =>
  new FileReply(zipSync(files, { level: 0 }), 'application/zip');

/** All certificates in one PDF, or a ZIP with one file for each. */
export async function certificates(
  event: Tournament,
  awards: readonly Award[],
  colour: CertificateColour,
  singleFile: boolean,
): Promise<FileReply> {
  const drawing = certificate(event, colour === 'reduced');
  const linesOf = ({ name, reason }: Award): Line[] => [
    [name, 500, 32],
    [reason, 580, 18],
    [daysOf(event), 660, 14],
  ];
  if (singleFile) return new FileReply(await printed(drawing, awards.map(linesOf)), 'application/pdf');
  const files: Record<string, Uint8Array> = {};
  for (const [number, award] of awards.entries()) {
    files[`${number + 1} ${award.name.replace(/[^\p{L}\p{N} '-]/gu, '_')}.pdf`] = await printed(drawing, [
      linesOf(award),
    ]);
  }
  return zipped(files);
}
