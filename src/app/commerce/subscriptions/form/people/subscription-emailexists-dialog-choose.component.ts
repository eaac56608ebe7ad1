import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ExistingSchoolLinkComponent } from '#app/commerce/subscriptions/form/existing-school-link.component';
import type { ExistingUserRecord } from '#app/commerce/subscriptions/model/subscription.service';

/**
 * Offers the schools to which the given addresses belong already. It closes with true if the buyer wants a new school
 * all the same.
 */
@Component({
  selector: 'qlv-subscription-emailexists-dialog-choose',
  imports: [DialogComponent, ExistingSchoolLinkComponent, MatButton, MatDialogClose],
  template: `
    <qlv-dialog title="Email exists" [actions]="false">
      <div class="stack">
        @for (user of users; track $index) {
          <p>
            The email <b>{{ user.email }}</b> already exists on our system.
          </p>
          <div class="paper stack">
            <p>Click below if you intended to renew for a school:</p>
            @for (org of user.orgs; track $index) {
              @if (org.id && org.name) {
                <qlv-existing-school-link [org]="org" />
              }
            }
          </div>
        }
        <p>If you would like to continue creating a brand new,<br />empty school click below.</p>
        <button type="button" matButton="outlined" [matDialogClose]="true">Continue</button>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionEmailexistsDialogChooseComponent {
  protected readonly users = inject<ExistingUserRecord[]>(MAT_DIALOG_DATA);
}
