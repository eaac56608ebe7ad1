/*
 * Lists, for each address that is already in use, the schools it belongs to, with a link to each.
 * Schools without an id or a name are left out, as a link is shown only for those with both. The
 * dialog hides the frame's own actions and offers one button, which closes it with true; a caller
 * should take any other result as a wish not to go on.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ExistingSchoolLinkComponent } from '#app/commerce/subscriptions/form/existing-school-link.component';
import type { ExistingUserRecord } from '#app/commerce/subscriptions/model/subscription.service';

/**
 * Offers the schools to which the given addresses belong already. It closes with true if the buyer wants a new school
 * all the same.
 */
@Component({
  selector: 'qlv-subscription-emailexists-dialog-choose',
  imports: [DialogComponent, ExistingSchoolLinkComponent, MatButton, MatDialogClose, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionSummary.emailExists' | translate" [actions]="false">
      <div class="stack">
        @for (user of users; track $index) {
          <p [innerHTML]="'subscriptionSummary.emailExistsHere' | translateHtml: { email: user.email }"></p>
          <div class="paper stack">
            <p>{{ 'subscriptionSummary.renewSchool' | translate }}</p>
            @for (org of user.orgs; track $index) {
              @if (org.id && org.name) {
                <qlv-existing-school-link [org]="org" />
              }
            }
          </div>
        }
        <p [innerHTML]="'subscriptionSummary.newSchool' | translateHtml"></p>
        <button type="button" matButton="outlined" [matDialogClose]="true">{{ 'COMMON.continue' | translate }}</button>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionEmailexistsDialogChooseComponent {
  /**
   * The opener passes the records as dialog data. They are tracked by position in the template, so
   * an address or school that occurs twice does no harm.
   */
  protected readonly users = inject<ExistingUserRecord[]>(MAT_DIALOG_DATA);
}
