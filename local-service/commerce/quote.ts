/*
 * Prices an order afresh and compares the result with what the buyer was shown. The buyer's
 * catalogue and present holdings go into the same pricing functions that the client's form model
 * supplies, and two checks follow: that everything asked for was priced, and that the total
 * agrees. In orders.ts `check` calls it when an order arrives, and `place` does so again through
 * `check`, so a card order can still be refused at the moment of payment.
 */
import { processItems } from '#app/commerce/subscriptions/api/catalogue';
import type { OrderSubmission } from '#app/commerce/subscriptions/api/order-submission';
import { totalOf } from '#app/commerce/subscriptions/model/form-rules';
import { type Choices, lengthOfSubscription, priceSelection } from '#app/commerce/subscriptions/model/pricing/pricing';
import type { ProductSelection, SubscriptionTotal } from '#app/commerce/subscriptions/model/subscription-form';
import { DateFactory } from '#app/core/display/date-factory';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { type Buyer, catalogueFor } from '#local/commerce/catalogue';
import { countryDetail } from '#local/commerce/countries';
import { holdingsOf } from '#local/commerce/holdings';
import { Refusal } from '#local/http/calls';
import type { World } from '#local/world/world';

/**
 * The selection has an entry for each product by its slug, which `place` walks through to add the
 * rows.
 */
export interface Quote {
  readonly selection: ProductSelection;
  readonly total: SubscriptionTotal;
}

/**
 * Works out the price of an order from the service's own catalogue. It refuses what isn't on sale, or not at the price
 * that the order names.
 */
export function quote(
  world: World,
  buyer: Buyer,
  { plans, upgrades, matchPlans, payment_expected_price }: OrderSubmission,
): Quote {
  const now = DateFactory.atService(world.now());
  const catalogue = processItems(catalogueFor(world, buyer), (name) => name);
  // A buyer without an organisation yet has no holdings, and `held` below stays undefined.
  const rows = buyer.org && holdingsOf(world, buyer.org);
  const choices: Choices = {};
  // An order has one list of ids for all products, from which each product takes its own.
  for (const { slug, trial } of catalogue) {
    // A trial is ordered by putting its id among the plans; there is no separate field for it.
    choices[slug] = { plans, boltOns: upgrades, trial: plans.includes(trial.id!), matchExpiry: matchPlans };
  }
  const { selection } = priceSelection(choices, {
    catalogue,
    held: rows && orgProductInfo(rows.subscriptions, rows.upgrades, now).products,
    vatPercent: buyer.country.vatPercent,
    precision: buyer.country.currencyPrecision,
    lengthOfSubscription: lengthOfSubscription(catalogue, buyer.mcode),
    now,
  });

  // Trials are counted with the rest, because their ids were in `plans` as well.
  const sold = Object.values(selection).flatMap(({ subscriptions = [], boltOns = [], trial }) => [
    ...subscriptions,
    ...boltOns,
    ...(trial ? [trial] : []),
  ]);
  // An id that no product took would otherwise vanish without a word. Plan 1 with bolt-ons 1 and 4
  // makes three ids; if only one bolt-on was priced, two items are sold and the order is refused.
  // The test for none is needed too, since an empty order has 0 on both sides.
  if (!sold.length || sold.length !== plans.length + upgrades.length) {
    throw new Refusal(422, { error: 'notOffered', message: 'Something in this order is not on offer to your school.' });
  }
  const total = totalOf(countryDetail(buyer.country), selection);
  // The match is exact, with no tolerance for rounding. The refusal carries the new price.
  if (total.total !== payment_expected_price) {
    const message = 'The price has changed. Please read it over before you order.';
    throw new Refusal(409, { error: 'priceChanged', message, price: total.total });
  }
  return { selection, total };
}
