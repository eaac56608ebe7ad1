/*
 * Leads through the check of an order in two stages. The button under the people and addresses
 * opens the prices, and the button under the prices reports to the parent through `completed`. In
 * a trial the prices stay out, and with them the only place that emits. Which stage is open
 * depends on a local signal together with the parent's `summaryComplete`.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SubscriptionPaymentSummaryComponent } from '#app/commerce/subscriptions/form/payment/subscription-payment-summary.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { SubscriptionFormSummaryComponent } from './subscription-form-summary.component';

const scrollDelayMs = 300;

/** Shows the whole order for a last check: people and addresses, then prices. */
@Component({
  selector: 'qlv-subscription-summary',
  imports: [
    SubscriptionFormSummaryComponent,
    SubscriptionPartComponent,
    SubscriptionPaymentSummaryComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionSummary.addressSummary' | translate"
      [continueEnabled]="true"
      [hideContinue]="isFirstDone()"
      (continue)="continuePart1()"
    >
      <qlv-subscription-form-summary card1 [form]="form()" [trialOnly]="trialOnly()" />
    </qlv-subscription-part>
    @if (isFirstDone() && !trialOnly()) {
      <qlv-subscription-part
        [title]="'subscriptionSummary.summary' | translate"
        [continueEnabled]="true"
        [hideContinue]="summaryComplete()"
        (continue)="completed.emit(true)"
      >
        <qlv-subscription-payment-summary
          card1
          [products]="form().products.productSelection"
          [total]="form().total"
          [payment]="form().payment"
        />
      </qlv-subscription-part>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-content: start;
      gap: var(--space-5);
    }
  `,
})
export class SubscriptionSummaryComponent {
  private readonly subscriptions = inject(SubscriptionService);

  readonly form = input.required<SubscriptionForm>();
  readonly trialOnly = input(false);
  readonly summaryComplete = input(false);
  readonly completed = output<true>();

  /**
   * Lives only as long as the component. After a step away and back it is false again, and the
   * first part has to be confirmed anew unless `summaryComplete` is set.
   */
  private readonly addressesRead = signal(false);
  /**
   * A summary that was completed earlier counts as read, so both parts are open at once and
   * neither shows its button.
   */
  protected readonly isFirstDone = computed(() => this.addressesRead() || this.summaryComplete());

  protected continuePart1(): void {
    this.addressesRead.set(true);
    // Setting the signal doesn't draw the prices at once; Angular does that after this handler.
    // The delay is passed along so that the bottom of the page can include them by the time of the
    // scroll.
    this.subscriptions.scrollToBottom(window, scrollDelayMs);
  }
}
