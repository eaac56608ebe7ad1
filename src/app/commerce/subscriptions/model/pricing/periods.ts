import type { Dayjs } from '#app/core/display/date-factory';
import type { OrgProductInfo, ProductSlug, ProductSubscriptionInfo } from '#app/core/session/account/org-products';

/** What an organisation has of each product, and what it had. */
export type HeldProducts = OrgProductInfo['products'];
type Held = ProductSubscriptionInfo | undefined;

interface ExpiryTarget {
  /** The day on which the chosen plans end; undefined if the organisation has nothing that is running. */
  date?: Dayjs;
  /**
   * True if the only chosen product would end before the other one does. The buyer can then choose to let both end
   * together.
   */
  showToggle: boolean;
}

const later = (one: Dayjs, other: Dayjs) => (one.isAfter(other) ? one : other);
const ifAhead = (date: Dayjs | undefined, now: Dayjs) => (date?.isAfter(now) ? date : undefined);

/** The paid subscription, even if a trial follows it. */
function paid(held: Held) {
  const current = held?.current;
  return held?.subscription ?? (current && 'is_trial' in current && current.is_trial === 'n' ? current : undefined);
}

export function holdsPaid(held: Held): boolean {
  const current = held?.current;
  return Boolean(held?.subscription?.active || (current && 'is_trial' in current && current.is_trial === 'n'));
}

/** Where a new subscription to the product starts: when the present one ends, or today. */
export const expiryOfExistingProduct = (held: Held, now: Dayjs): Dayjs =>
  ifAhead((held?.subscription ?? held?.trial)?.expiryDate, now) ?? now.startOf('day');

/** The last day of a bolt-on that the organisation has, or today. */
export function getExistingBoltOnExpiry(held: Held, id: number | string, now: Dayjs): Dayjs {
  const boltOn = held?.boltOns?.find((candidate) => Number(candidate.id) === Number(id));
  return (ifAhead(boltOn?.expiryDate, now) ?? now).startOf('day');
}

/**
 * Works out when the chosen plans end.
 * @param chosen products of which a plan is chosen
 * @param match whether a single product should end together with the other one, if that is possible
 * @param length days of a whole subscription
 */
export function getExpiryDate(
  products: HeldProducts,
  chosen: readonly ProductSlug[],
  match: boolean,
  length: number,
  now: Dayjs,
): ExpiryTarget {
  const paidEnd = (slug: ProductSlug) => ifAhead(paid(products[slug])?.expiryDate, now);
  const runsUntil = (slug: ProductSlug) => paidEnd(slug) ?? ifAhead(products[slug]?.trial?.expiryDate, now);
  const start = (slug: ProductSlug) => runsUntil(slug) ?? now;
  const end = (slug: ProductSlug) => start(slug).add(length, 'day');

  if (!runsUntil('qlvo') && !runsUntil('cogwick')) return { showToggle: false };
  if (chosen.length !== 1) return { date: later(end('qlvo'), end('cogwick')), showToggle: false };
  const [slug] = chosen;
  const otherEnd = ifAhead(paidEnd(slug === 'qlvo' ? 'cogwick' : 'qlvo'), start(slug));
  return { date: otherEnd && match ? otherEnd : end(slug), showToggle: Boolean(otherEnd) };
}
