import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ExistingSchoolLinkComponent } from '#app/commerce/subscriptions/form/existing-school-link.component';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';

/** Says that there is a school of this name already. It closes with true if the buyer wants a second one. */
@Component({
  selector: 'qlv-subscription-school-exists-dialog',
  imports: [DialogComponent, ExistingSchoolLinkComponent, MatButton, MatDialogClose],
  template: `
    <qlv-dialog title="School exists" [pink]="true" [actions]="false">
      <div class="stack">
        <p>
          <b>{{ org.name }}, {{ org.postcode }}</b
          ><br />already exists on our system.
        </p>
        <div class="paper stack">
          <p>Click below if you intended to purchase / trial for<br />{{ org.name }}:</p>
          <qlv-existing-school-link [org]="org" />
        </div>
        <p>If you would like to continue creating a brand new,<br />empty school click below.</p>
        <button type="button" matButton="outlined" [matDialogClose]="true">Continue</button>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionSchoolExistsDialogComponent {
  protected readonly org = inject<SubscriptionSchool>(MAT_DIALOG_DATA);
}
