import { daysUntil } from '#local/commerce/holdings';
import type { World } from '#local/world/world';

export interface Discount {
  readonly id: number;
  readonly code: string;
  readonly desc: string;
  readonly mainDesc?: string;
  readonly percent?: number;
  /** A fixed sum off the price. Only plans of families and tutors can be bought with it. */
  readonly pounds?: number;
  /** The last day on which the code holds, as "YYYY-MM-DD". */
  readonly expiry?: string;
  usesLeft: number;
  /** Ids of the organisations that get the discount without typing the code. */
  readonly automaticFor?: readonly number[];
}

/** A plan that ends on a fixed day and costs only the days until then. */
export interface ProRataOffer {
  readonly mcode: string;
  /** The last day of the plan, as "YYYY-MM-DD". */
  readonly until: string;
  /** Ids of the organisations to which the form offers the plan. A link with the marketing code opens it to anybody. */
  readonly offeredTo: readonly number[];
}

export const discountTable = (world: World) => world.table<Discount>('discounts');
export const proRataTable = (world: World) => world.table<ProRataOffer>('proRataOffers');

type Checked = { discount: Discount; error?: never } | { discount?: never; error: 'invalid' | 'maxuses' | 'expired' };

/**
 * Looks a discount up and tells what it gives.
 * @param key the code, in capitals or not, or the discount's id
 */
export function checkDiscount(world: World, key: string | number | undefined): Checked {
  const discount = [...discountTable(world).values()].find(
    ({ id, code }) => id === key || code === String(key).trim().toUpperCase(),
  );
  if (!discount) return { error: 'invalid' };
  if (discount.expiry && daysUntil(world, discount.expiry) < 0) return { error: 'expired' };
  return discount.usesLeft > 0 ? { discount } : { error: 'maxuses' };
}

export function checkSchoolDiscount(world: World, code: string | undefined): Checked {
  const checked = checkDiscount(world, code);
  return checked.discount && !checked.discount.percent ? { error: 'invalid' } : checked;
}

/** The offers that have not ended yet, with the days that are left of them. */
export const proRataOffers = (world: World) =>
  [...proRataTable(world).values()]
    .map((offer) => ({ ...offer, days: daysUntil(world, offer.until) }))
    .filter(({ days }) => days > 0);
