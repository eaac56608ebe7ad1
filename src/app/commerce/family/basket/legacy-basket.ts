import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { CurrencyTableRate } from '#app/commerce/subscriptions/model/currency-table';
import { addIfVat, calculateAmount } from '#app/commerce/subscriptions/model/plan-prices';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

// No screen asks for anything here but `expiryFormat`. The rest is for the unused part of `PurchaseService`.

/** A line of the older basket, with the server's names for its fields: a plan, or a bolt-on if it has no `plan_id`. */
export interface LegacyPurchaseItem {
  plan_id?: number | string | null;
  /** Pounds; a plan's fee is for its whole term, a bolt-on's for one day. */
  fee: number | string;
  /** Length of the usual term in days. */
  days?: number | null;
  /** Days of a term of special length. Its plan costs `fee_gbp`, and bolt-ons beside it the usual price for a day. */
  num_days?: number | null;
  fee_gbp?: number | string | null;
  /** "active" while the item runs. */
  status?: string;
  /** "DD-MM-YYYY" */
  expiry_date?: string | null;
  /** True for a plan that is being bought now. */
  added?: boolean;
  cost?: number;
  /** Cost with tax. */
  vat_cost?: number | null;
  shown_cost?: string | null;
  shown_vat_cost?: string | null;
  /** Cost after discounts. */
  finalCost?: number;
  charged_at?: string;
  expires_at?: Dayjs;
}

export const expiryFormat = 'DD-MM-YYYY';
/** Pounds that a bolt-on usually costs for one day. */
const usualDayPrice = 0.1;

export const calculateTotalFee = (kind: string, fee: number | string, days: number): number =>
  kind === 'subscription' ? Number(fee) : Number(fee) * days;

/** Writes an amount as "12.50 GBP". Two decimals are the least; further ones stay. */
export function formatCost(amount: number, currencyCode: string): string {
  const [whole, decimals = ''] = String(amount).split('.');
  return `${whole}.${decimals.padEnd(2, '0')} ${currencyCode}`;
}

/**
 * Writes the prices onto the items. Bolt-ons are bought for the term of the last plan or, if the first one is running
 * already, to go with that. Without a plan they get no price.
 */
export function priceBasket(
  { value: code, data_rate, data_precision }: CurrencyTableRate,
  plans: readonly LegacyPurchaseItem[],
  boltOns: readonly LegacyPurchaseItem[],
  vatPercent: number,
): void {
  const price = (item: LegacyPurchaseItem, pounds: number) => {
    // `calculateAmount` expects the rate itself. Its reciprocal makes all prices but those in pounds wrong, which must
    // be mended before a screen shows them.
    const cost = calculateAmount(code, pounds, 1 / data_rate);
    item.cost = floatToFloat2dp(cost, data_precision);
    item.vat_cost = floatToFloat2dp(addIfVat(cost, vatPercent), data_precision);
    item.shown_cost = formatCost(item.cost, code);
    item.shown_vat_cost = formatCost(item.vat_cost, code);
  };
  for (const plan of plans) price(plan, Number(plan.num_days ? plan.fee_gbp : plan.fee));

  const plan = plans.find(({ plan_id }) => plan_id);
  if (!plan) return;
  const { num_days, days } = plans.at(-1)!;
  const term = num_days || days || 0;
  for (const boltOn of boltOns) {
    boltOn.days = plan.status === 'active' ? daysBeside(plan, boltOn, term) : term;
    price(boltOn, calculateTotalFee('boltOn', num_days ? usualDayPrice : boltOn.fee, boltOn.days));
  }
}

/** Whole days for which a bolt-on is bought when its plan is running already. */
function daysBeside(plan: LegacyPurchaseItem, boltOn: LegacyPurchaseItem, term: number): number {
  const planEnd = DateFactory.new(plan.expiry_date, expiryFormat);
  const isRenewed = boltOn.status === 'active';
  const start = isRenewed ? planEnd : DateFactory.new();
  return (isRenewed || plan.added ? planEnd.add(term, 'day') : planEnd).diff(start, 'day');
}

/** Gives what is left of an item's cost, which may be below zero, and adds the amount taken off to `granted`. */
export function applyDiscount(
  { cost = 0 }: LegacyPurchaseItem,
  value: number,
  kind: 'percent' | 'fixed',
  granted: number[],
): number {
  const off = kind === 'percent' ? (cost * value) / 100 : value;
  granted.push(Math.min(off, cost));
  return cost - off;
}

export interface BasketDiscount {
  /** The plans and the bolt-ons that the code covers; -1 stands for none. */
  planScope: number | string | null;
  featureScope: number | string | null;
  percent: number;
  /** Amount taken off each item. */
  fixed: number;
}

export function discountBasket(
  items: readonly LegacyPurchaseItem[],
  { planScope, featureScope, percent, fixed }: BasketDiscount,
  granted: number[],
): void {
  for (const item of items) {
    const isCovered = Number(item.plan_id ? planScope : featureScope) >= 0;
    if (!isCovered) item.finalCost = item.cost;
    else if (percent > 0) item.finalCost = applyDiscount(item, percent, 'percent', granted);
    else if (fixed > 0) item.finalCost = applyDiscount(item, fixed, 'fixed', granted);
    if (item.finalCost! < 0) item.finalCost = 0;
  }
}
