import { type DestroyRef, inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { HeatmapHistoryRow } from '#app/game/stats/class/class-stats.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { CertService } from './cert.service';
import {
  type AllOrBest,
  type Certificate,
  type CertificateDownloadOptions,
  CertificateKind,
  type CertificatePupil,
} from './certificate-records';
import type { DateRangeSelection } from './date-range.component';
import type { ScoresCertificateData } from './scores-certificate.component';

/** Opens the dialog in which certificates are chosen, and downloads them while a progress bar shows how far that is. */
@Service()
export class CertificateDialogService {
  private readonly certService = inject(CertService);
  private readonly dialog = inject(DialogService);
  private readonly qlvoApi = inject(QlvoApi);

  /**
   * Finds the certificates that were earned between two days, both of them included. If a day is missing, there are
   * none.
   */
  getCertificatesRanged(
    { dateFrom, dateTo }: DateRangeSelection,
    pupils: readonly CertificatePupil[],
    kind: CertificateKind,
    allOrBest: AllOrBest,
    heatmaps: readonly HeatmapHistoryRow[] = [],
  ): Certificate[] {
    if (!dateFrom || !dateTo) return [];
    const start = DateFactory.new(dateFrom).startOf('day').unix();
    const end = DateFactory.new(dateTo).add(1, 'day').startOf('day').unix();
    const period = (seconds: number) => seconds >= start && seconds < end;
    return kind === CertificateKind.GoneGreen
      ? this.certService.goneGreenIn(period, pupils, heatmaps)
      : this.certService.statusesIn(period, pupils, allOrBest);
  }

  /**
   * Asks which status certificates are wanted, and downloads them. The progress shows only on a screen that has a
   * `background-job-progress-snack-bar`.
   * @param asker the screen that asks; if it has been left before the dialog is loaded, nothing opens
   */
  async askAndDownload(data: ScoresCertificateData, asker: DestroyRef): Promise<void> {
    const { ScoresCertificateComponent } = await import('./scores-certificate.component');
    if (asker.destroyed) return;
    const asking = this.dialog.open(ScoresCertificateComponent, { data, width: '650px', maxWidth: '96vw' });
    const options: CertificateDownloadOptions | undefined = await firstValueFrom(asking.afterClosed());
    if (!options) return;

    const bar = this.qlvoApi.progressChanged;
    const passingOn = this.certService.progressChanged.subscribe((percent) => bar.next(percent));
    bar.next(1);
    try {
      await this.certService.downloadCertificates(options);
    } catch (failure) {
      bar.next(100);
      throw failure;
    } finally {
      passingOn.unsubscribe();
    }
  }
}
