/*
 * Lets the buyer add an order number and a remark, then sends the order. The component keeps no
 * state of its own: the fields show what `comments` holds, and each change leaves through
 * `completed` as a whole new record, which the parent has to pass back in. The button emits one
 * more record, marked `complete`, and that mark coming back puts the button into its loading
 * state.
 */
import { Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import type {
  CommentsRecord,
  PaymentMethodChoice,
  SubscriptionBilling,
} from '#app/commerce/subscriptions/model/subscription-form';

const continueKeys = {
  free: 'subscriptionRenew.submitForm',
  card: 'subscriptionRenew.takeMeToThePaymentPage',
  invoice: 'subscriptionRenew.emailInvoiceTo',
};

/** The last step of the form, whose button sends the order. */
@Component({
  selector: 'qlv-subscription-comments',
  imports: [FormsModule, MatInputModule, SubscriptionPartComponent, TranslatePipe],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionRenew.comments' | translate"
      [continueText]="continueKey() | translate: { email: billing().email }"
      [continueEnabled]="true"
      [continueOnEnter]="false"
      [continueLoading]="!!comments().complete"
      (continue)="continue()"
    >
      <div card1 class="stack">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'subscriptionPayment.purchaseOrderNumber' | translate }}</mat-label>
          <input
            matInput
            autocomplete="off"
            [ngModel]="purchaseOrderNumber()"
            (ngModelChange)="completed.emit({ ...comments(), purchaseOrderNumber: $event })"
          />
        </mat-form-field>
        <!-- This text is too long for the field's own label on a phone. -->
        <label for="order-comments">{{ 'subscriptionRenew.questionsOrComments' | translate }}</label>
        <mat-form-field subscriptSizing="dynamic">
          <textarea
            id="order-comments"
            matInput
            cdkTextareaAutosize
            cdkAutosizeMinRows="3"
            [ngModel]="comments().comments"
            (ngModelChange)="completed.emit({ ...comments(), comments: $event })"
          ></textarea>
        </mat-form-field>
      </div>
    </qlv-subscription-part>
  `,
  styles: `
    label {
      margin-block-end: calc(-1 * var(--space-3));
    }
  `,
})
export class SubscriptionCommentsComponent {
  readonly comments = input.required<CommentsRecord>();
  readonly paymentType = input<PaymentMethodChoice | null>(null);
  readonly billing = input.required<SubscriptionBilling>();
  readonly trialOnly = input(false);
  /** Both texts as they are typed, so that they are still there after a step back. */
  readonly completed = output<CommentsRecord>();

  /**
   * A number typed in this step wins over the one given with the invoice choice. Because of `??`,
   * an emptied field counts as typed: '' here and 'PO-7' with the invoice give '', so the old
   * number doesn't jump back while the buyer is deleting it.
   */
  protected readonly purchaseOrderNumber = computed(
    () => this.comments().purchaseOrderNumber ?? this.paymentType()?.invoice?.purchaseOrderNo ?? '',
  );
  /**
   * A trial is checked first, so the payment type has no say in it. With no payment type chosen,
   * the text is the one for an invoice, which is given the billing e-mail address.
   */
  protected readonly continueKey = computed(() =>
    this.trialOnly() ? 'subscriptionRenew.submitYourTrialRequest' : continueKeys[this.paymentType()?.type ?? 'invoice'],
  );

  protected continue(): void {
    const { comments = '' } = this.comments();
    // Emits the number that is on show, so one that came from the invoice choice gets into the
    // record even if nobody typed in this step. An empty number leaves as undefined, and a missing
    // remark as ''.
    this.completed.emit({ comments, purchaseOrderNumber: this.purchaseOrderNumber() || undefined, complete: true });
  }
}
