/*
 * Tells a parent that the request went out, naming the school that the opener hands over as dialog
 * data. It decides nothing itself: its button only closes it, and the opener waits for that before
 * it leaves the page.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

@Component({
  selector: 'qlv-registration-login-details-request-dialog',
  imports: [DialogComponent, MatButton, MatDialogClose, TranslatePipe],
  template: `
    <qlv-dialog [title]="'LOGIN.detailsRequest.sentTitle' | translate">
      <p>{{ 'LOGIN.detailsRequest.sent' | translate: { school: data.schoolName } }}</p>
      <button actions matButton="filled" type="button" matDialogClose="" cdkFocusInitial>
        {{ 'LOGIN.detailsRequest.closePage' | translate }}
      </button>
    </qlv-dialog>
  `,
})
export class RegistrationLoginDetailsRequestDialogComponent {
  /**
   * The token carries no type of its own, so this shape is asserted and not checked. An opener
   * that leaves the name out gets no compile error, only a text without the school.
   */
  protected readonly data = inject<{ schoolName: string }>(MAT_DIALOG_DATA);
}
