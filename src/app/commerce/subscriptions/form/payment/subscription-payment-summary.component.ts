/*
 * Turns the selected products into table rows for display. Each product entry becomes up to two
 * groups, one for a trial and one for what is bought, and these are recomputed when the selection
 * changes. Amounts are formatted in the currency of the total, and texts go through the
 * translation service with a fallback for missing keys.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { AppStore } from '#app/core/state/app.store';
import { money } from '#app/commerce/subscriptions/model/money';
import { nameInEdition } from '#app/commerce/subscriptions/model/name-in-edition';
import type {
  PaymentMethodChoice,
  ProductSelection,
  ProductSelectionEntry,
  SubscriptionTotal,
} from '#app/commerce/subscriptions/model/subscription-form';

/** The table's rows for one product, whose name stands beside them in a single cell. */
interface RowGroup {
  name: string;
  expiry?: ProductSelectionEntry['subscriptionExpiry'];
  /** The rows' texts and prices; a trial has no price. */
  rows: { description: string; cost?: number }[];
}

/** Lists what is bought, with tax and total. */
@Component({
  selector: 'qlv-subscription-payment-summary',
  imports: [DatePipe, TranslatePipe],
  templateUrl: './subscription-payment-summary.component.html',
  styleUrl: './subscription-payment-summary.component.scss',
})
export class SubscriptionPaymentSummaryComponent {
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly products = input<ProductSelection>();
  readonly total = input.required<SubscriptionTotal>();
  readonly payment = input<PaymentMethodChoice | null>(null);

  /**
   * Sorted by the selection's keys, not by the names on show, so the order doesn't depend on the
   * edition. A missing selection gives no groups.
   */
  protected readonly groups = computed(() =>
    Object.entries(this.products() ?? {})
      .sort(([one], [other]) => one.localeCompare(other))
      .flatMap(([, entry]) => this.groupsOf(entry)),
  );

  protected money(amount: number): string {
    // Within the method the bare name means the imported function, so this doesn't call itself.
    return money(amount, this.total().currency);
  }

  /**
   * Splits one entry so that a trial and a purchase of the same product keep separate expiry
   * dates. An entry with a trial, one subscription and one bolt-on gives two groups, with one row
   * and two rows.
   */
  private groupsOf({ trial, subscriptions = [], boltOns = [], ...entry }: ProductSelectionEntry): RowGroup[] {
    const name = nameInEdition(this.store.isMerrowin, entry.name);
    const expiry = entry.subscriptionExpiry;
    const tried = trial ? [{ description: this.text('COMMON.trial') }] : [];
    const bought = [
      ...subscriptions.map(({ cost }) => ({ description: this.text('subscriptionOverview.subscription'), cost })),
      ...boltOns.map(({ name, cost }) => ({
        description: this.text(`subscriptionSummary.products.${name}`, name),
        cost,
      })),
    ];
    // The trial falls back on its own expiry date. Bolt-ons without a subscription show no date.
    // Groups without rows are dropped, so an entry with nothing chosen disappears.
    return [
      { name, expiry: expiry ?? trial?.expiryDate, rows: tried },
      { name, expiry: subscriptions.length ? expiry : undefined, rows: bought },
    ].filter(({ rows }) => rows.length);
  }

  /** @param own text to use if there is no translation */
  private text(key: string, own = key): string {
    const text: string = this.translate.instant(key);
    // The service returns the key itself when it finds no translation, which is how a missing one
    // is recognised. Bolt-ons then show their own name rather than the key.
    return text === key ? own : text;
  }
}
