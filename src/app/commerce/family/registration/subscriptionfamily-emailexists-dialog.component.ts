/*
 * Shows the address that is already registered and a link to the family sign-in. The link carries
 * matDialogClose as well as routerLink, so one click both closes the dialog and navigates.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { routePaths } from '#app/shell/routes/route-paths';

/** Tells somebody who has an account already to sign in as a family. The dialog's data is the e-mail address. */
@Component({
  selector: 'qlv-subscriptionfamily-emailexists-dialog',
  imports: [DialogComponent, MatButton, MatDialogClose, RouterLink, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionSummary.emailExists' | translate" [pink]="true" [actions]="false">
      <div class="paper stack">
        <p [innerHTML]="'subscriptionSummary.emailExistsHere' | translateHtml: { email }"></p>
        <p>{{ 'subscriptionSummary.logInToResubscribe' | translate }}</p>
        <a matButton="filled" matDialogClose [routerLink]="signIn">{{ 'subscriptionSummary.toLogIn' | translate }}</a>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionfamilyEmailexistsDialogComponent {
  /**
   * The type argument is only a promise to the compiler: whoever opens the dialog must pass the
   * bare address as its data, not an object around it. The template hands it to the translation as
   * the parameter email.
   */
  protected readonly email = inject<string>(MAT_DIALOG_DATA);
  protected readonly signIn = routePaths.auth.family;
}
