/*
 * Lets the buyer choose between a school that exists already and a new one. The organisation found
 * comes in as the dialog's data and fills both the texts and the link to the existing school. Only
 * the button for going on closes with true; the school details take every other result as a no and
 * stay where they are.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ExistingSchoolLinkComponent } from '#app/commerce/subscriptions/form/existing-school-link.component';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';

/** Says that there is a school of this name already. It closes with true if the buyer wants a second one. */
@Component({
  selector: 'qlv-subscription-school-exists-dialog',
  imports: [DialogComponent, ExistingSchoolLinkComponent, MatButton, MatDialogClose, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionSummary.schoolExists' | translate" [pink]="true" [actions]="false">
      <div class="stack">
        <p
          [innerHTML]="
            'subscriptionSummary.schoolExistsHere' | translateHtml: { name: org.name, postcode: org.postcode }
          "
        ></p>
        <div class="paper stack">
          <p [innerHTML]="'subscriptionSummary.existingSchool' | translateHtml: { name: org.name }"></p>
          <qlv-existing-school-link [org]="org" />
        </div>
        <p [innerHTML]="'subscriptionSummary.newSchool' | translateHtml"></p>
        <button type="button" matButton="outlined" [matDialogClose]="true">{{ 'COMMON.continue' | translate }}</button>
      </div>
    </qlv-dialog>
  `,
})
export class SubscriptionSchoolExistsDialogComponent {
  /**
   * The opener must pass the organisation as `data`. Angular Material hands over null if there is
   * none, and the template would fail on reading `org.name`.
   */
  protected readonly org = inject<SubscriptionSchool>(MAT_DIALOG_DATA);
}
