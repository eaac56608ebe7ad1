import { DateFactory } from '#app/core/display/date-factory';
import { orgProductInfo, type OrgSubscriptionRow, type ProductSlug } from '#app/core/session/account/org-products';
import type { CatalogueService, ProductTheme } from '#app/commerce/subscriptions/api/catalogue';
import type { OrgHoldings } from '#app/commerce/subscriptions/api/purchase-records';

/** What the card of one product shows. */
interface ProductOverview {
  slug: ProductSlug;
  name: string;
  theme: ProductTheme;
  current?: OrgSubscriptionRow;
  next?: OrgSubscriptionRow;
  /** True to offer a renewal, false to offer a first subscription. */
  canRenew: boolean;
  canAddBoltOns: boolean;
}

export function productOverview(
  { slug, name, theme = {} }: Pick<CatalogueService, 'slug' | 'name' | 'theme'>,
  { subscriptions, upgrades }: OrgHoldings,
  isMerrowin: boolean,
): ProductOverview {
  const info = orgProductInfo(subscriptions, upgrades).products[slug];
  const current = info?.current?.id ? (info.current as OrgSubscriptionRow) : undefined;
  // The list begins with the latest subscription, which carries all coming bolt-ons, even those of a later year. So the
  // soonest one gets only the bolt-ons that start before it ends.
  const soonest = info?.upcoming.at(-1);
  const inTime = upgrades?.filter((row) => DateFactory.new(row.start_date, 'DD-MM-YYYY').isBefore(soonest?.expiryDate));
  const boltons = orgProductInfo(subscriptions, inTime).products[slug]?.upcoming.at(0)?.boltons;
  const next = soonest?.id ? { ...soonest, boltons } : undefined;

  const canRenew = !!current && (current.is_trial !== 'y' || !!next);
  const isOwn = slug === 'qlvo';
  return {
    slug,
    current,
    next,
    canRenew,
    name: isMerrowin && isOwn ? 'Merrowin' : name,
    theme: isMerrowin && isOwn && theme.logo ? { ...theme, logo: 'mrw_logo_2_lines_small.png' } : theme,
    canAddBoltOns: canRenew && isOwn && !isMerrowin,
  };
}
