import { Component, inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';

/** Its data is the number of ticked challenges; it closes with true to have them deleted. */
@Component({
  selector: 'qlv-manage-qlvo-vorlslams-delete-dialog',
  imports: [DialogFormComponent, TranslatePipe],
  template: `
    <qlv-dialog-form white cancelDescription="Cancel" [formGroup]="form" (submit)="dialog.close(true)">
      <span title>{{ 'vorlslamChallenges.deleteTitle' | translate }}</span>
      <p>{{ 'vorlslamChallenges.deleteQuestion' | translate: { count } }}</p>
      <span save>Delete</span>
    </qlv-dialog-form>
  `,
})
export class ManageQlvoVorlslamsDeleteDialogComponent {
  protected readonly dialog = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly count = inject<number>(MAT_DIALOG_DATA);
  protected readonly form = new FormGroup({});
}
