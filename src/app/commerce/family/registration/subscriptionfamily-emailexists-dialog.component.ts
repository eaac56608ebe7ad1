import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { routePaths } from '#app/shell/routes/route-paths';

/** Tells somebody who has an account already to sign in as a family. The dialog's data is the e-mail address. */
@Component({
  selector: 'qlv-subscriptionfamily-emailexists-dialog',
  imports: [DialogComponent, MatButton, MatDialogClose, RouterLink],
  template: `
    <qlv-dialog title="Email exists" [pink]="true" [actions]="false">
      <div class="paper stack">
        <p>
          The email <b>{{ email }}</b> already exists on our system.
        </p>
        <p>Please log into your account in order to resubscribe.</p>
        <a matButton="filled" matDialogClose [routerLink]="signIn">Click here to login</a>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionfamilyEmailexistsDialogComponent {
  protected readonly email = inject<string>(MAT_DIALOG_DATA);
  protected readonly signIn = routePaths.auth.family;
}
