/*
 * Puts together the plans, free trials and extras that a buyer is shown. Each yearly price in
 * pounds is scaled to the length of the plan, converted to the currency of the country and then
 * reduced by the discount. The world is read for the running offers and for the subscriptions that
 * the organisation holds.
 */
import type { CatalogueProductRow, CatalogueReply } from '#app/commerce/subscriptions/api/catalogue';
import { standardLength } from '#app/commerce/subscriptions/model/pricing/pricing';
import { ProductId } from '#app/core/state/codes';
import { type Country, inCurrency } from '#local/commerce/countries';
import { type Discount, proRataOffers } from '#local/commerce/discounts';
import {
  BoltOnId,
  boltOnTitles,
  dayText,
  firstFreeDay,
  PlanId,
  subscriptionsTo,
  today,
} from '#local/commerce/holdings';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

const services: CatalogueReply['services'] = [
  { id: ProductId.Qlvo, name: 'Quilvo', slug: 'qlvo', theme: { logo: 'qlvo_logo_2_lines.svg', bgColor: '#4a2984' } },
  { id: ProductId.Cogwick, name: 'Cogwick', slug: 'cogwick', theme: { logo: 'cogwick-logo.svg', bgColor: '#12343b' } },
];

/** Pounds for a year without tax: for the product alone, and when the school has the other one too. */
const plans = [
  { id: PlanId.Qlvo, trialId: PlanId.QlvoTrial, service: ProductId.Qlvo, pounds: 124.5, beside: 105.8 },
  { id: PlanId.Cogwick, trialId: PlanId.CogwickTrial, service: ProductId.Cogwick, pounds: 109.9, beside: 93.4 },
];
const boltOns = [
  { id: BoltOnId.Stats, label: 'stats', pounds: 36.5 },
  { id: BoltOnId.Sessions, label: 'sessions', pounds: 29.2 },
];
/**
 * The length, the description and the expiry date of a trial all follow from this number.
 */
const trialDays = 28;

/**
 * Without an `org`, as for a school that is not registered yet, only the country decides about
 * trials.
 */
export interface Buyer {
  readonly country: Country;
  readonly org?: Org;
  readonly discount?: Discount;
  readonly mcode?: string | null;
}

/** What a school can buy, with prices in its currency. A product that it has already can't be tried for free. */
export function catalogueFor(world: World, { country, org, discount, mcode }: Buyer): CatalogueReply {
  // A marketing code of an offer that still runs shortens the paid plans to the days left; any
  // other code, or none, gives the standard length.
  const planDays = proRataOffers(world).find((offer) => offer.mcode === mcode)?.days ?? standardLength;
  // Scales before converting, so the amount is rounded just once. Half the standard length of a
  // plan at £124.50 costs £62.25, which is 124.50 in a currency worth £0.50.
  const price = (pounds: number, days = standardLength) => inCurrency((pounds * days) / standardLength, country);
  // A discount without a percentage leaves the amount as it is; 10 percent turns 200 into 180.
  const reduced = (amount: number) => (amount * (100 - (discount?.percent ?? 0))) / 100;
  // The price before the discount is present only when there is a discount.
  const costs = (amount: number) => ({
    cost: reduced(amount),
    ...(discount && { discountApplied: true, costPrediscount: amount }),
  });
  const mayTry = (service: ProductId) =>
    country.trialAllowed && !(org && firstFreeDay(world, subscriptionsTo(org, service)) > 0);

  // `costMultiplan` is the price beside the other product, for the same days and with the same
  // discount.
  const paid = plans.map(({ id, service, pounds, beside }): CatalogueProductRow => ({
    id,
    service,
    type: 'plan',
    is_trial: 'n',
    days: planDays,
    ...costs(price(pounds, planDays)),
    costMultiplan: reduced(price(beside, planDays)),
    ...(discount && { costPrediscountMultiplan: price(beside, planDays) }),
  }));
  // A trial is listed under its own id, so that an order can tell it from the paid plan.
  const trials = plans
    .filter(({ service }) => mayTry(service))
    .map(({ trialId: id, service }): CatalogueProductRow => ({
      id,
      service,
      type: 'plan',
      is_trial: 'y',
      // "f" means no: a trial isn't one of the offers, but has a control of its own.
      is_offered: 'f',
      cost: 0,
      days: trialDays,
      description: `Free for the whole school for ${trialDays} days.`,
      expiryDate: dayText(today(world).add(trialDays, 'day')),
    }));
  // Extras are priced for the standard length even when an offer shortens the plans.
  const extras = boltOns.map(({ id, label, pounds }): CatalogueProductRow => ({
    id,
    label,
    service: ProductId.Qlvo,
    type: 'feature',
    feature_type: 1,
    days: standardLength,
    title: boltOnTitles[id],
    ...costs(price(pounds)),
  }));
  return { services, products: [...paid, ...trials, ...extras], currency: { precision: country.currencyPrecision } };
}
