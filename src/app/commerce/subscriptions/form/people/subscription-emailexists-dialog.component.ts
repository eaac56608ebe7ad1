import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** Says that an e-mail address belongs to a user of another organisation. */
@Component({
  selector: 'qlv-subscription-emailexists-dialog',
  imports: [DialogComponent, SupportLinkComponent],
  template: `
    <qlv-dialog title="Email exists" [actions]="false">
      <div class="paper stack">
        <p>
          The email <b>{{ email }}</b> already exists on our system.
        </p>
        <p>Please email <qlv-support-link /></p>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionEmailexistsDialogComponent {
  protected readonly email = inject<string>(MAT_DIALOG_DATA);
}
