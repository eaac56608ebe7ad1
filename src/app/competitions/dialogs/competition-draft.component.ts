import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { CompetitionsDialogComponent } from './competitions-dialog.component';

/** All texts are keys except `message`, which is translated markup with its parameters escaped. */
export interface DraftQuestion {
  title: string;
  message: string;
  yesText: string;
  noText: string;
}

/**
 * Asks what is to become of an unfinished battle. Closes with true or false: "no" gives the draft up, and no answer
 * keeps it.
 */
@Component({
  selector: 'qlv-competition-draft',
  imports: [CompetitionsDialogComponent, DvButtonComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="data.title | translate" [hideCloseBtn]="true" [actions]="true">
      <div [innerHTML]="data.message"></div>
      <dv-button actions variant="secondary" [text]="data.noText | translate" (onClick)="dialog.close(false)" />
      <dv-button actions [text]="data.yesText | translate" (onClick)="dialog.close(true)" />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionDraftComponent {
  protected readonly data = inject<DraftQuestion>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<CompetitionDraftComponent, boolean>>(MatDialogRef);
}
