/*
 * Wraps the payment summary in a dialog with a single button that closes it. Everything on show
 * comes from the dialog data, which passes straight into the summary's inputs; nothing is loaded,
 * computed or changed here.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionPaymentSummaryComponent } from './subscription-payment-summary.component';

/** Shows the price before the form asks for people and addresses. */
@Component({
  selector: 'qlv-subscription-payment-summary-dialog',
  imports: [DialogComponent, MatButton, MatDialogClose, SubscriptionPaymentSummaryComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionSummary.selectionSummary' | translate">
      <qlv-subscription-payment-summary
        [products]="data.products.productSelection"
        [payment]="data.payment"
        [total]="data.total"
      />
      <button actions type="button" matButton="filled" matDialogClose>{{ 'COMMON.continue' | translate }}</button>
    </qlv-dialog>
  `,
  styles: `
    button {
      flex: 1;
    }
  `,
})
export class SubscriptionPaymentSummaryDialogComponent {
  /**
   * The opener must supply all three parts of the form's state. The summary requires the total,
   * and the template reads productSelection from the products without checking that they exist.
   */
  protected readonly data = inject<Pick<SubscriptionForm, 'products' | 'payment' | 'total'>>(MAT_DIALOG_DATA);
}
