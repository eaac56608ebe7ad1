/*
 * Tells the user that an address is taken and points to support. It offers no way to go on and
 * gives the caller no answer, so whoever opens it must treat the step as stopped.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** Says that an e-mail address belongs to a user of another organisation. */
@Component({
  selector: 'qlv-subscription-emailexists-dialog',
  imports: [DialogComponent, SupportLinkComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionSummary.emailExists' | translate" [actions]="false">
      <div class="paper stack">
        <p [innerHTML]="'subscriptionSummary.emailExistsHere' | translateHtml: { email }"></p>
        <p>{{ 'subscriptionSummary.pleaseEmail' | translate }} <qlv-support-link /></p>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionEmailexistsDialogComponent {
  /**
   * The dialog data is the bare address, not a record; the template puts it into the translated
   * sentence.
   */
  protected readonly email = inject<string>(MAT_DIALOG_DATA);
}
