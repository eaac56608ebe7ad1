import { daysUntil } from '#local/commerce/holdings';
import type { World } from '#local/world/world';

export interface Discount {
  readonly id: number;
  readonly code: string;
  readonly desc: string;
  readonly mainDesc?: string;
  readonly percent?: number;
  /** A fixed sum off; only for the plans of families and tutors. */
  readonly pounds?: number;
  /** Its last day, "YYYY-MM-DD". */
  readonly expiry?: string;
  usesLeft: number;
  /** Organisations that get it without asking. */
  readonly automaticFor?: readonly number[];
}

/** Plans that end on a fixed day, at the price of their days. */
export interface ProRataOffer {
  readonly mcode: string;
  /** "YYYY-MM-DD" */
  readonly until: string;
  /** Organisations to which the form offers it; a link with the marketing code opens it to anybody. */
  readonly offeredTo: readonly number[];
}

export const discountTable = (world: World) => world.table<Discount>('discounts');
export const proRataTable = (world: World) => world.table<ProRataOffer>('proRataOffers');

type Checked = { discount: Discount; error?: never } | { discount?: never; error: 'invalid' | 'maxuses' | 'expired' };

/** @param key the code in any case, or its id */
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

/** Those that still have days to sell. */
export const proRataOffers = (world: World) =>
  [...proRataTable(world).values()]
    .map((offer) => ({ ...offer, days: daysUntil(world, offer.until) }))
    .filter(({ days }) => days > 0);
