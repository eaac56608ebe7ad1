import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { CertService } from './cert.service';
import { CertificateDialogService } from './certificate-dialog.service';
import {
  type AllOrBest,
  type CertificateDownloadOptions,
  CertificateKind,
  type CertificatePupil,
  type ColorType,
  DATE_RANGE,
  FROM_START,
  type NameType,
} from './certificate-records';
import { DateRangeComponent, type DateRangeSelection } from './date-range.component';

export interface ScoresCertificateData {
  students: readonly CertificatePupil[];
  /** Set if the dialog is about one pupil and not about a class. No page opens it for a class yet. */
  singleCert?: boolean;
}

/** Asks which status certificates to print, and how. Closes with `CertificateDownloadOptions`, or with nothing. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'scores-certificate',
  imports: [DateRangeComponent, DialogComponent, MatButton, MatCheckbox, MatRadioModule, TranslatePipe],
  templateUrl: './scores-certificate.component.html',
  styleUrl: './scores-certificate.component.scss',
})
export class ScoresCertificateComponent {
  private readonly data = inject<ScoresCertificateData>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<unknown, CertificateDownloadOptions>>(MatDialogRef);
  private readonly certService = inject(CertService);
  private readonly certificateDialogService = inject(CertificateDialogService);

  protected readonly periods = { fromStart: FROM_START, custom: DATE_RANGE };
  protected readonly days = signal(7);
  /** The chosen days. They are empty again each time another period is chosen. */
  protected readonly range = linkedSignal<number, DateRangeSelection>({
    source: this.days,
    computation: () => ({ dateFrom: null, dateTo: null }),
  });
  protected readonly allOrBest = signal<AllOrBest>('best');
  protected readonly colorType = signal<ColorType>('full');
  protected readonly nameType = signal<NameType>('real');
  protected readonly downloadMultiplePdfs = signal(false);

  protected readonly usersWithCerts = computed(() => {
    const [pupils, kind] = [this.data.students, CertificateKind.Status];
    return this.days() === DATE_RANGE
      ? this.certificateDialogService.getCertificatesRanged(this.range(), pupils, kind, this.allOrBest())
      : this.certService.getUsersWithCertificate(pupils, null, this.days(), kind, this.allOrBest());
  });

  /** Key of the text that tells the user why there is no certificate. */
  protected readonly notice = computed(() => {
    // If a day is wrong, its field says so, and no other text is needed.
    if (this.usersWithCerts().length || this.range().isWrong) return null;
    if (this.days() === FROM_START) return 'manageQlvoClassStatsScores.noUsersWithStatuses';
    const custom = this.days() === DATE_RANGE;
    if (!this.data.singleCert) return custom ? 'manageQlvoClassStatsScores.noUsersInRange' : null;
    return custom
      ? 'manageQlvoClassStatsScores.singleNoCertDateRange'
      : 'manageQlvoClassStatsScores.singleNoCertLastXDays';
  });

  protected download(): void {
    const usersWithCerts = this.usersWithCerts();
    this.dialog.close({
      usersWithCerts,
      // In the log, today counts as one more day.
      days: this.days() + 1,
      allOrBest: this.allOrBest(),
      colorType: this.colorType(),
      nameType: this.nameType(),
      fileType: this.downloadMultiplePdfs() && usersWithCerts.length > 1 ? 'multiple' : 'single',
    });
  }
}
