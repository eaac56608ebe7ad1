/*
 * Puts the number of challenges into a question and reports a submitted form as true. Nothing is
 * deleted here: the page that opens the dialog waits for the result and makes the call itself.
 */
import { Component, inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';

/** Asks before challenges are deleted; the dialog's data is their number. Closes with true to delete them. */
@Component({
  selector: 'qlv-manage-qlvo-vorlslams-delete-dialog',
  imports: [DialogFormComponent, TranslatePipe],
  template: `
    <qlv-dialog-form white [formGroup]="form" (submit)="dialog.close(true)">
      <span title>{{ 'vorlslamChallenges.deleteTitle' | translate }}</span>
      <p>{{ 'vorlslamChallenges.deleteQuestion' | translate: { count } }}</p>
      <span save>{{ 'COMMON.delete' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class ManageQlvoVorlslamsDeleteDialogComponent {
  /**
   * The only result is true. A dismissed dialog gives undefined, never false, so the opener
   * compares with true.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly count = inject<number>(MAT_DIALOG_DATA);
  /**
   * The frame is given a form group, though there is nothing to fill in. A group without controls
   * counts as valid.
   */
  protected readonly form = new FormGroup({});
}
