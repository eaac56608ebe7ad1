import type { Dayjs } from '#app/core/display/date-factory';
import { orgProductInfo, type ProductSubscriptionInfo } from '#app/core/session/account/org-products';
import type { HeldProducts } from '#app/commerce/subscriptions/model/pricing/periods';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';

export const heldItems = ['qlvo', 'qlvoStats', 'qlvoSessions', 'cw'] as const;
export type HeldItem = (typeof heldItems)[number];

/** Expiry of each item that an organisation has or had, and whether the item was a gift. */
export type ProductDates = Partial<Record<HeldItem, Dayjs> & Record<`${HeldItem}Gifted`, boolean>> & {
  /** Nothing reads this yet. */
  hasSomething: boolean;
};

const boltOnIds = { qlvoStats: 1, qlvoSessions: 4 };

/**
 * What an organisation holds. It is worked out from the rows if possible, because in a stored record the dates have
 * become texts.
 */
export const heldProducts = (org: SubscriptionSchool['existingOrg']): HeldProducts | undefined =>
  org?.subscriptions ? orgProductInfo(org.subscriptions, org.upgrades).products : org && (org.products ?? {});

/** The dates of what an organisation has now, and of what has expired. */
export function productDates(held: HeldProducts = {}, now: Dayjs): Record<'active' | 'expired', ProductDates> {
  const plan = (product?: ProductSubscriptionInfo) =>
    product?.subscription?.active ? product.subscription : product?.past.at(0);
  const boltOn = (id: number) => held.qlvo?.boltOns?.find((candidate) => Number(candidate.id) === id);
  const latest = {
    qlvo: plan(held.qlvo),
    qlvoStats: boltOn(boltOnIds.qlvoStats),
    qlvoSessions: boltOn(boltOnIds.qlvoSessions),
    cw: plan(held.cogwick),
  };

  const active: ProductDates = { hasSomething: false };
  const expired: ProductDates = { hasSomething: false };
  for (const item of heldItems) {
    const { expiryDate, type } = latest[item] ?? {};
    if (!expiryDate) continue;
    const dates = expiryDate.isAfter(now) ? active : expired;
    dates[item] = expiryDate;
    dates[`${item}Gifted`] = type === 'gift';
    dates.hasSomething = true;
  }
  return { active, expired };
}
