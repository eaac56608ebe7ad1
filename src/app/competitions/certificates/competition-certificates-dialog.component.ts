import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { DialogService } from '#app/kit/dialogs/dialog.service';
import { CompetitionCertificatesComponent } from './competition-certificates.component';

interface CertificatesDialogData {
  competition: Competition;
  hasScores: boolean;
  /** The leaderboard that the dialog is opened from. Missing when it is opened from the awards. */
  type?: 'pupil' | 'band';
}

/** Holds the choice of certificates. It stays open after a download, for the next one. */
@Component({
  selector: 'qlv-competition-certificates-dialog',
  imports: [CompetitionCertificatesComponent, CompetitionsDialogComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="'COMMON.downloadCertificates' | translate">
      <qlv-competition-certificates
        [competition]="data.competition"
        [hasScores]="data.hasScores"
        [leaderboardType]="data.type"
      />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionCertificatesDialogComponent {
  protected readonly data = inject<CertificatesDialogData>(MAT_DIALOG_DATA);
}

export function openCertificatesDialog(dialog: DialogService, data: CertificatesDialogData): void {
  dialog.open(CompetitionCertificatesDialogComponent, {
    data,
    width: '860px',
    maxWidth: '96vw',
    panelClass: 'surface-rounded-t-md',
  });
}
