import { Component, computed, inject, input } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { DiscountCodeComponent } from './discount-code.component';

/** Dates are written as the British do in any language, as the amounts are. */
const dateFormat = new Intl.DateTimeFormat('en-GB', { day: 'numeric', month: 'long', year: 'numeric' });

/** The box beside the steps of a seat purchase that shows what the order costs. */
@Component({
  selector: 'qlv-price-summary',
  imports: [DiscountCodeComponent, MatProgressBar, TranslatePipe],
  templateUrl: './price-summary.component.html',
  styleUrl: './price-summary.component.scss',
  host: { class: 'paper stack', '[class.emphasized]': 'emphasized()' },
})
export class PriceSummaryComponent {
  private readonly purchase = inject(SeatPurchaseService);

  /** Makes the box stand out while the current step is about the price. */
  readonly emphasized = input(false);

  protected readonly pricing = this.purchase.pricing;
  protected readonly product = this.purchase.selectedProduct;
  protected readonly loading = this.purchase.pricingLoading;
  protected readonly seatAdditionPricing = computed(() =>
    this.purchase.seatAdditionMode() ? this.purchase.seatAdditionPricing() : null,
  );
  protected readonly seatCount = this.purchase.seatCount;

  protected readonly productTitle = computed(() => {
    const config = this.purchase.config();
    return config && `seatPurchase.product.${config.service}.${config.orgType}.title`;
  });
  protected readonly purchaseKind = computed(() => {
    if (this.purchase.seatAdditionMode()) return 'seatPurchase.priceSummary.additionalSeats';
    return `seatPurchase.priceSummary.${this.purchase.renewalMode() ? 'yearlyRenewal' : 'yearlySubscription'}`;
  });
  protected readonly renewalSeatChange = computed(() => {
    const previous = this.purchase.renewalMode() ? this.purchase.renewalInfo()?.seatCount : null;
    const current = this.seatCount();
    return previous == null || previous === current ? null : { previous, current, delta: current - previous };
  });
  protected readonly taxAtCheckout = computed(() => this.pricing()?.taxCollectedAtCheckout === true);
  protected readonly taxPercentage = computed(() => Math.round((this.pricing()?.taxRate ?? 0) * 100));

  protected readonly subscriptionExpiry = computed(() => {
    if (this.purchase.seatAdditionMode()) return null;
    // The service counts in the same way: a new plan ends on this date next year, a renewal adds 365 days.
    const today = DateFactory.atService().toDate();
    const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
    if (!this.purchase.renewalMode()) return new Date(year + 1, month, day);
    const remaining = this.purchase.renewalInfo()?.daysRemaining;
    return remaining == null ? null : new Date(year, month, day + Math.max(0, remaining) + 365);
  });

  formatCurrency(amount: number): string {
    return this.purchase.formatCurrency(amount);
  }

  formatDate(date: Date): string {
    return dateFormat.format(date);
  }
}
