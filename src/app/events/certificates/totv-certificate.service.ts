import { inject, Service } from '@angular/core';
import {
  type PodiumCertificate,
  type PodiumLayout,
  PodiumPrinter,
} from '#app/competitions/certificates/podium-printer.service';
import { laySheet } from '#app/competitions/lay-sheet';
import { DateFactory } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { CertificateCategory } from '#app/core/net/endpoints/log/log-categories';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import {
  CertificateColour,
  CertificateFileType,
  CertificateGrouping,
  type CertificateNameType,
  LeaderboardLevel,
  type TotvCertificateRow,
  type ViruListEntry,
} from '#app/core/net/endpoints/tournament/viru-records';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';

export interface TotvCertificateOptions {
  leaderboardType: LeaderboardLevel;
  grouping: CertificateGrouping;
  nameType: CertificateNameType;
  colorType: CertificateColour;
  fileType: CertificateFileType;
}

type Announced = Pick<
  ViruListEntry,
  'name' | 'start' | 'end' | 'restrictedTimes' | 'startTime' | 'endTime' | 'tzLocation'
>;

const typeToAssetKey: Record<LeaderboardLevel, string> = { pupil: 'student', class: 'class', school: 'school' };
const layout: PodiumLayout = { occasionWidth: 126, occasionBaseline: 254, datesLike: 'occasion' };

/**
 * Prints the certificates and the poster of a tournament between schools. If that fails, it rejects and saves nothing.
 */
@Service()
export class TotvCertificateService {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);
  private readonly printer = inject(PodiumPrinter);
  private readonly files = inject(FileSaverService);
  private readonly actionsLog = inject(TeacherActionsLogService);
  private readonly date = new DatePipe();

  /** Downloads the certificates of the winners. Gives false if there are none. */
  async downloadCertificates(
    { id, tzLocation }: Pick<ViruListEntry, 'id' | 'tzLocation'>,
    options: TotvCertificateOptions,
  ): Promise<boolean> {
    const rows = await this.api.getCertificateData(id, options);
    if (!rows?.length) return false;
    const { fileType, colorType, nameType, leaderboardType, grouping } = options;
    const singleFile = fileType === CertificateFileType.Single;
    const certificates = rows.map((row) => this.certificateOf(row, options, tzLocation));
    await this.printer.save(singleFile ? certificates : byFolder(certificates), {
      name: 'totv-certificates',
      layout,
      reduced: colorType === CertificateColour.Reduced,
      singleFile,
    });
    const data = { fileType, colorType, nameType, leaderboardType, grouping, certCount: rows.length };
    void this.actionsLog.logCertificateDownload(CertificateCategory.TopOfTheVorls, data);
    return true;
  }

  async downloadPoster({ name, start, end, tzLocation, ...hours }: Announced): Promise<void> {
    const pdf = await this.printer.createDoc();
    await laySheet(pdf, 'assets/images/totv-poster.jpg');
    await pdf.text(name.toUpperCase(), { x: 105, y: 177, size: 48, align: 'center', fit: 178.5, wrap: 178.5 });
    await pdf.text(getDisplayDate(start, end, tzLocation), { x: 15, y: 209, size: 24 });
    // The event has these times even if play counts all day.
    if (hours.restrictedTimes) {
      const zone = this.date.transform(start * 1000, 'tzNameElsewhere', tzLocation);
      const text = `${hours.startTime} - ${hours.endTime} ${zone}`.trim();
      await pdf.text(text, { x: 176, y: 209, size: 24, align: 'right', fit: 75 });
    }
    await this.files.save(pdf.toBlob(), `${name}.pdf`);
  }

  private certificateOf(
    row: TotvCertificateRow,
    { leaderboardType, grouping, colorType }: TotvCertificateOptions,
    zone: string | undefined,
  ): PodiumCertificate {
    const { name: event, dateStart, dateEnd } = row.viruData;
    const overall = grouping === CertificateGrouping.Competition;
    const reduced = colorType === CertificateColour.Reduced;
    // There are sheets for three places only; any other place has the first one.
    const place = [1, 2, 3].includes(row.position) ? row.position : 1;
    const sheet = `${overall ? 'overall' : 'my_school'}${reduced ? '_bw' : ''}_${place}.jpg`;
    return {
      background: `assets/certificates/viru/${typeToAssetKey[leaderboardType]}/${sheet}`,
      recipient: row.name,
      occasion: overall ? event : `${event} in ${this.store.org?.name ?? ''}`,
      // Of the sheets with the school's name, only the coloured ones for classes have no room for a second line.
      twoLines: !overall && (reduced || leaderboardType !== LeaderboardLevel.Class),
      dates: getDisplayDate(dateStart, dateEnd, zone),
      fileName: generateFileName(row),
      folder: row.band || 'Ungrouped',
    };
  }
}

/** Puts certificates with the same folder together. The folders keep the order in which they first appear. */
function byFolder(certificates: PodiumCertificate[]): PodiumCertificate[] {
  const folders = new Set(certificates.map(({ folder }) => folder));
  return [...folders].flatMap((name) => certificates.filter(({ folder }) => folder === name));
}

/**
 * Letters of every script are kept: otherwise all files of some classes would have the same name. Places below the third
 * aren't expected; they would be called the third too.
 */
function generateFileName({ name, position }: TotvCertificateRow): string {
  return `${name.replace(/[^\p{L}\p{M}\p{N}_.]/gu, '_')} - ${['1st', '2nd'][position - 1] ?? '3rd'} place.pdf`;
}

/** Writes the dates of an event, which are in unix seconds. An event of one day has one date. */
function getDisplayDate(start: number, end: number, zone: string | undefined): string {
  return [...new Set([start, end].map((seconds) => DateFactory.unix(seconds, zone).format('DD.MM.YYYY')))].join(' - ');
}
