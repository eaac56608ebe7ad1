import { inject, Service } from '@angular/core';
import { PodiumPrinter } from '#app/competitions/certificates/podium-printer.service';
import { laySheet } from '#app/competitions/lay-sheet';
import { DateFactory } from '#app/core/display/date-factory';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import type { PdfDocument } from '#app/kit/documents/pdf-document';
import { writeZip } from '#app/kit/documents/zip';

/**
 * The layout of one picture. `nameY`, `startY`, `endY` and `lineStep` are shares of the picture's height; `nameSize`
 * and `dateSize` are shares of its width.
 */
interface SocialPage {
  title: string;
  height: number;
  /** Pixels to leave free at the top, where phones show their own controls. */
  top?: number;
  nameY: number;
  nameSize: number;
  startY: number;
  endY: number;
  dateSize: number;
  /** The distance between the lines of a date. If it is set, a date takes three lines. */
  lineStep?: number;
}

type Piece = [text: string, size: number];

/** The width of all pictures in pixels. */
const width = 1080;

const PDF_SIZES: Record<'fbX' | 'instagram' | 'instagramStory', SocialPage> = {
  fbX: { title: 'Facebook and X', height: 1080, nameY: 0.62, nameSize: 0.1, startY: 0.85, endY: 0.92, dateSize: 0.07 },
  instagram: {
    title: 'Instagram',
    height: 1350,
    nameY: 0.66,
    nameSize: 0.08,
    startY: 0.86,
    endY: 0.92,
    dateSize: 0.06,
  },
  instagramStory: {
    title: 'Instagram Story',
    height: 1920,
    top: 130,
    nameY: 0.53,
    nameSize: 0.1,
    startY: 0.67,
    endY: 0.81,
    dateSize: 0.07,
    lineStep: 0.042,
  },
};

/** Makes three pictures that announce a battle on social networks. */
@Service()
export class CompetitionSocialPackService {
  private readonly printer = inject(PodiumPrinter);
  private readonly files = inject(FileSaverService);

  async generateSocialPack(battle: Competition): Promise<void> {
    const entries = await Promise.all(
      Object.values(PDF_SIZES).map(async (page) => ({
        name: `${page.title} Promotional Image ${width} x ${page.height} px.pdf`,
        content: await this.print(battle, page),
      })),
    );
    await this.files.save(await writeZip(entries), 'Vivovo vo vuz Udore Social Pack.zip');
  }

  private async print({ name, startTs, endTs }: Competition, page: SocialPage): Promise<Blob> {
    const pdf = await this.printer.createDoc([width, page.height]);
    await laySheet(pdf, `assets/images/ruza/ruza_${page.height}px.jpg`, { y: 37 + (page.top ?? 0), height: 70.4 });
    await pdf.text(name, {
      x: width / 2,
      y: page.nameY * page.height,
      size: Math.floor(page.nameSize * width),
      align: 'center',
      color: '#ff5a00',
      wrap: 880,
      // A third line would run into the dates below the name.
      maxLines: 2,
    });
    await drawFormattedDate(pdf, page, 'FROM:', startTs, page.startY);
    await drawFormattedDate(pdf, page, 'UNTIL:', endTs, page.endY);
    return pdf.toBlob();
  }
}

async function drawFormattedDate(
  pdf: PdfDocument,
  page: SocialPage,
  label: string,
  ms: number,
  y: number,
): Promise<void> {
  const base = Math.floor(page.dateSize * width);
  const [small, large] = [Math.floor(base * 0.7), Math.floor(base * 1.2)];
  const date = DateFactory.new(ms);
  const time = date.format('HH:mm');
  const day: Piece[] = [
    [date.format('D'), base],
    [`${date.format('Do').replace(/\d/g, '')} `, small],
    [date.format('MMMM').toUpperCase(), large],
  ];
  const lines: Piece[][] = page.lineStep
    ? [[[label, small]], [[time, base]], day]
    : [[[`${label} `, small], [`${time} - `, base], ...day]];
  for (const [index, line] of lines.entries())
    await drawCentred(pdf, line, (y + index * (page.lineStep ?? 0)) * page.height);
}

async function drawCentred(pdf: PdfDocument, pieces: Piece[], y: number): Promise<void> {
  const widths: number[] = [];
  for (const [text, size] of pieces) widths.push(await pdf.widthOf(text, size));
  let x = (width - widths.reduce((sum, each) => sum + each)) / 2;
  for (const [index, [text, size]] of pieces.entries()) {
    await pdf.text(text, { x, y, size, color: '#ffffff' });
    x += widths[index];
  }
}
