import { Component, computed, input, output, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { MoneyPipe } from '#app/commerce/subscriptions/model/money.pipe';
import type { PricedBoltOn, PricedPlan } from '#app/commerce/subscriptions/model/pricing/pricing';
import { ReasonDirective } from '#app/kit/presses/reason.directive';

export interface PriceDisplay {
  currency?: string;
  incVat: boolean;
  multiplan: boolean;
}

/** The row of a plan or a bolt-on: a checkbox, its description and its price. */
@Component({
  selector: 'qlv-offer-row',
  imports: [MatCheckbox, MatIcon, ReasonDirective, MoneyPipe, TranslatePipe],
  templateUrl: './offer-row.component.html',
  styleUrl: './offer-row.scss',
  host: { class: 'row' },
})
export class OfferRowComponent {
  readonly offer = input.required<PricedPlan | PricedBoltOn>();
  readonly label = input.required<string>();
  readonly display = input.required<PriceDisplay>();
  /**
   * Tells why a bolt-on can't be bought: true if the school has it for as long as its subscription runs, false if it
   * has no subscription.
   */
  readonly isHeld = input(false);
  readonly ticked = output<boolean>();

  protected readonly support = { email: environment.supportEmail };
  protected readonly expandInfo = signal(false);
  protected readonly isPlan = computed(() => 'baseCost' in this.offer());
  protected readonly price = computed(() => (this.display().incVat ? this.offer().costWithVat : this.offer().cost));

  /**
   * The earlier price, which is struck through: the one without the discount code or, if there is no code, without the
   * discount for having both products.
   */
  protected readonly struck = computed(() => {
    const offer = this.offer();
    const { incVat, multiplan } = this.display();
    if (!multiplan || !('baseCost' in offer)) return incVat ? offer.costPrediscountWithVat : offer.costPrediscount;
    if (offer.discountApplied) return incVat ? offer.costPrediscountMultiplanWithVat : offer.costPrediscountMultiplan;
    return incVat ? offer.baseCostWithVat : offer.baseCost;
  });
}
