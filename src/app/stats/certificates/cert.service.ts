import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { CertificateCategory } from '#app/core/net/endpoints/log/log-categories';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import type { HeatmapHistoryRow } from '#app/game/stats/class/class-stats.api';
import { StatsService } from '#app/game/stats/stats.service';
import { PdfWriterService } from '#app/kit/documents/pdf-writer.service';
import { writeZip } from '#app/kit/documents/zip';
import { certificatePages } from './certificate-pages';
import {
  type AllOrBest,
  type Certificate,
  type CertificateDownloadOptions,
  CertificateKind,
  type CertificatePupil,
  certifiedStatuses,
  FROM_START,
  type NameType,
  type StatusCertificateRecord,
} from './certificate-records';

/** Says whether a time, in unix seconds, lies within the chosen period. */
type Period = (seconds: number) => boolean;

const LOWEST_STATUS = 11;
const DAY_SECONDS = 86_400;
const statusNames = Object.values(certifiedStatuses).map((status) => status?.name);

/** Finds the pupils who have earned a certificate, and prints the certificates. */
@Service()
export class CertService {
  private readonly store = inject(AppStore);
  private readonly stats = inject(StatsService);
  private readonly pdfs = inject(PdfWriterService);
  private readonly files = inject(FileSaverService);
  private readonly actionsLog = inject(TeacherActionsLogService);
  private readonly translate = inject(TranslateService);

  /** How much of a download is done, in per cent. It is 100 once the file is handed over. */
  readonly progressChanged = new Subject<number>();

  /**
   * Finds the certificates that were earned in the last days.
   * @param heatmaps needed only for the certificates of tables that have gone green
   * @param days a number of days, or `FROM_START` for all time
   */
  getUsersWithCertificate(
    pupils: readonly CertificatePupil[],
    heatmaps: readonly HeatmapHistoryRow[] | null,
    days: number,
    kind: CertificateKind,
    allOrBest: AllOrBest = 'best',
  ): Certificate[] {
    const after = (limit: number): Period => (days === FROM_START ? () => true : (seconds) => seconds > limit);
    const wholeDays = after(DateFactory.new().subtract(days, 'day').startOf('day').unix());
    if (kind === CertificateKind.GoneGreen) return this.goneGreenIn(wholeDays, pupils, heatmaps ?? []);
    const risen = pupils.filter((pupil) => wholeDays(Number(pupil.levelup_timestamp)));
    // All are those of whole days. The best are those of exactly so many times 24 hours.
    const period = allOrBest === 'all' ? wholeDays : after(DateFactory.new().unix() - days * DAY_SECONDS);
    return this.statusesIn(period, risen, allOrBest);
  }

  /**
   * Finds the statuses that these pupils have reached in a period. With "best" each pupil has only the best one and, if
   * it was reached several times, the latest of these; a level below the lowest status then counts as that.
   */
  statusesIn(period: Period, pupils: readonly CertificatePupil[], allOrBest: AllOrBest): StatusCertificateRecord[] {
    const statuses = this.store.vorlStatuses;
    return pupils
      .filter(({ best_vorlstatus: best }) => best && statusNames.includes(best))
      .flatMap((pupil) => {
        const records = (pupil.levels ?? [])
          .filter(({ level, levelTs }) => level >= 0 && period(Number(levelTs)))
          .filter(({ level }) => allOrBest === 'best' || level < LOWEST_STATUS)
          .map(({ level, levelTs, studioSpeed }) => {
            const status = Math.min(Number(level) + 1, LOWEST_STATUS);
            const own = { this_level: status, this_status: statuses[status] };
            return { ...pupil, ...own, levelup_timestamp: levelTs, levelup_speed: studioSpeed };
          });
        if (allOrBest === 'all' || !records.length) return records;
        return records.reduce((best, record) => (record.this_level <= best.this_level ? record : best));
      });
  }

  goneGreenIn(
    period: Period,
    pupils: readonly CertificatePupil[],
    heatmaps: readonly HeatmapHistoryRow[],
  ): CertificatePupil[] {
    this.stats.findGreenHeatmapForUsers(heatmaps, pupils);
    return pupils.filter(({ greenHeatmap }) => greenHeatmap && period(Number(greenHeatmap.timestamp)));
  }

  getUserName(record: CertificatePupil, nameType: NameType): string {
    if (nameType === 'vorl' && record.vorlname) return record.vorlname;
    const first = record.firstName || record.first_name || '';
    const last = record.lastName || record.last_name || '';
    const [initial = ''] = last.normalize('NFC');
    return `${first} ${nameType === 'initial' ? initial : last}`.trim();
  }

  /**
   * Prints the certificates and saves them as a file. If there are none, or if a picture or font can't be loaded, this
   * rejects and saves nothing.
   */
  async downloadCertificates(
    options: CertificateDownloadOptions,
    kind: CertificateKind = CertificateKind.Status,
  ): Promise<void> {
    const { usersWithCerts: records, fileType, colorType, nameType, days, allOrBest } = options;
    if (!records.length) throw new Error(this.translate.instant('manageQlvoClassStatsFluency.noCertsAchieved'));

    let printed = 0;
    const print = async (pages: readonly Certificate[]): Promise<Blob> => {
      // Helvetica lacks most letters of Vietnamese.
      const pdf = await this.pdfs.create({ font: this.store.org?.country === 'Viet Nam' ? 'anton' : 'helvetica-bold' });
      for (const [index, record] of pages.entries()) {
        if (index) pdf.addPage();
        await certificatePages[kind](pdf, record, this.getUserName(record, nameType), colorType);
        this.progressChanged.next(1 + Math.floor((98 * ++printed) / records.length));
      }
      return pdf.toBlob();
    };

    if (fileType === 'multiple') {
      const entries = records.map((record) => ({
        name: `${this.getUserName(record, nameType)}.pdf`,
        content: () => print([record]),
      }));
      await this.files.save(await writeZip(entries), 'certificates.zip');
    } else {
      await this.files.save(await print(records), 'certificates.pdf');
    }
    this.progressChanged.next(100);

    const category =
      kind === CertificateKind.GoneGreen ? CertificateCategory.GoneGreen : CertificateCategory.VorlStatus;
    const data = { fileType, colorType, nameType, days, allOrBest, certCount: records.length };
    void this.actionsLog.logCertificateDownload(category, data);
  }
}
