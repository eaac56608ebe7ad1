import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { ProductId } from '#app/core/state/codes';

export type ProductSlug = 'qlvo' | 'cogwick';

/** One subscription of an organisation. The fields from `startDate` on are added by the client. */
export interface OrgSubscriptionRow {
  id?: number | string;
  plan_id?: number | string;
  service: number | string;
  type?: string;
  is_trial?: 'y' | 'n';
  status?: string;
  /** "DD-MM-YYYY". */
  start_date: string;
  expiry_date: string;
  expiry_date_ts: number | string;

  startDate?: Dayjs;
  expiryDate?: Dayjs;
  expired?: boolean;
  active?: boolean;
  current?: boolean;
  /** Its extras; elsewhere they are `boltOns`. */
  boltons?: BoltOnInfo[];
}

/** An extra to a subscription, as the service sends it. */
export interface BoltOnRow {
  feature_id: number | string;
  service: number | string;
  /** "DD-MM-YYYY". */
  start_date: string;
  expiry_date: string;
  title?: string;
  description?: string;
  type?: string;
}

interface BoltOnInfo {
  id?: number;
  startDate?: Dayjs;
  expiryDate?: Dayjs;
  title?: string;
  description?: string;
  type?: string;
  current?: boolean;
}

export interface SubscriptionState {
  id?: number | string;
  active: boolean;
  expired: boolean;
  expiryDate?: Dayjs;
  type?: string;
}

/** What an organisation has, had and will have of one product. */
export interface ProductSubscriptionInfo {
  /** The one with the latest expiry, unless that is a trial: then `trial` holds it. */
  subscription?: SubscriptionState;
  trial?: SubscriptionState;
  current?: OrgSubscriptionRow | (SubscriptionState & { boltOns?: BoltOnInfo[] });
  /** Subscriptions that are still to begin, the latest start first. */
  upcoming: OrgSubscriptionRow[];
  /** Subscriptions that are over, the latest expiry first. */
  past: (OrgSubscriptionRow | SubscriptionState)[];
  type?: string;
  boltOns?: BoltOnInfo[];
  active?: boolean;
  expired?: boolean;
  expiryDate?: Dayjs;
}

export interface OrgProductInfo {
  products: { qlvo?: ProductSubscriptionInfo; cogwick?: ProductSubscriptionInfo };
}

/** One product in the sign-in answer. */
export interface SummaryProduct {
  id?: number | string;
  active?: boolean;
  /** "YYYY-MM-DD". */
  expiry?: string;
  trial?: boolean;
  /** The product's two extras. */
  stats?: { id?: number; expiry?: string };
  sessions?: { id?: number; expiry?: string };
}

const serviceIds: Record<ProductSlug, ProductId> = { qlvo: ProductId.Qlvo, cogwick: ProductId.Cogwick };
const dayFormat = 'DD-MM-YYYY';
const startOf = (day: string) => DateFactory.new(day, dayFormat).startOf('day');
const endOf = (day: string, format = dayFormat) => DateFactory.new(day, format).endOf('day');

/** Reads the products from the subscriptions in the organisation's record. A product without any has no entry. */
export function orgProductInfo(
  subscriptions: readonly OrgSubscriptionRow[] | null | undefined,
  upgrades: readonly BoltOnRow[] | null | undefined,
  now = DateFactory.atService(),
): OrgProductInfo {
  const products: OrgProductInfo['products'] = {};
  for (const slug of ['cogwick', 'qlvo'] as const) {
    const info = productInfo(serviceIds[slug], subscriptions ?? [], upgrades ?? [], now);
    if (info) products[slug] = info;
  }
  return { products };
}

/** Reads the products from the sign-in answer. Both products have an entry. */
export function orgProductInfoNew(
  qlvo: SummaryProduct | null | undefined,
  cogwick: SummaryProduct | null | undefined,
): OrgProductInfo {
  return { products: { qlvo: fromSummary(qlvo ?? {}), cogwick: fromSummary(cogwick ?? {}) } };
}

/** Whether the organisation uses the product now. For an administrator, a product that has run out counts too. */
export function hasProduct(products: OrgProductInfo['products'], slug: ProductSlug, isAdmin: boolean): boolean {
  const product = products[slug];
  return Boolean(product && (isAdmin || product.current?.active));
}

function productInfo(
  service: ProductId,
  subscriptions: readonly OrgSubscriptionRow[],
  upgrades: readonly BoltOnRow[],
  now: Dayjs,
): ProductSubscriptionInfo | undefined {
  const rows = subscriptions
    .filter((row) => Number(row.service) === service)
    .sort((a, b) => Number(b.expiry_date_ts) - Number(a.expiry_date_ts))
    .map((row): OrgSubscriptionRow & { startDate: Dayjs; expiryDate: Dayjs } => {
      const expiryDate = endOf(row.expiry_date);
      const expired = expiryDate.isBefore(now);
      return { ...row, startDate: startOf(row.start_date), expiryDate, expired, active: !expired };
    });
  if (!rows.length) return undefined;

  const running = rows.filter((row) => row.startDate.isBefore(now) && row.expiryDate.isAfter(now));
  // Of overlapping subscriptions, the one that began first is in use. Those that end later follow it.
  const current = running.toSorted((a, b) => a.startDate.valueOf() - b.startDate.valueOf()).at(0);
  const following = running
    .filter((row) => row.expiryDate.isAfter(current!.expiryDate))
    .map((row) => ({ ...row, current: false, startDate: current!.expiryDate }));
  const upcoming = [...rows.filter((row) => row.startDate.isAfter(now)), ...following].sort(
    (a, b) => b.startDate.valueOf() - a.startDate.valueOf(),
  );
  const past: OrgSubscriptionRow[] = rows.filter((row) => !running.includes(row) && !row.startDate.isAfter(now));

  const boltOns = upgrades
    .filter((row) => Number(row.service) === service)
    .map((row) => ({ row, startDate: startOf(row.start_date), expiryDate: endOf(row.expiry_date) }));
  const currentBoltOns = boltOns.filter((row) => row.startDate.isBefore(now) && row.expiryDate.isAfter(now));
  const upcomingBoltOns = boltOns.filter((row) => row.startDate.isAfter(now));

  const [latest] = rows;
  const state: SubscriptionState = {
    id: latest.plan_id,
    active: latest.active ?? false,
    expired: latest.expired ?? false,
    expiryDate: latest.expiryDate,
    type: latest.type,
  };
  return {
    ...(latest.is_trial === 'y' ? { trial: state } : { subscription: state }),
    current: current && { ...current, current: true, boltons: latestOfEachFeature(currentBoltOns) },
    // The first, which starts last, carries all extras that are still to begin.
    upcoming: upcoming.map((row, index) =>
      index === 0 ? { ...row, boltons: latestOfEachFeature(upcomingBoltOns) } : row,
    ),
    past,
    type: latest.type,
    boltOns: latestOfEachFeature(boltOns),
  };
}

function latestOfEachFeature(
  boltOns: readonly { row: BoltOnRow; startDate: Dayjs; expiryDate: Dayjs }[],
): BoltOnInfo[] {
  const byFeature = new Map<number, BoltOnInfo>();
  for (const { row, startDate, expiryDate } of boltOns) {
    const id = Number(row.feature_id);
    const known = byFeature.get(id);
    if (known && !known.expiryDate?.isBefore(expiryDate)) continue;
    byFeature.delete(id);
    byFeature.set(id, { id, startDate, expiryDate, title: row.title, description: row.description, type: row.type });
  }
  return [...byFeature.values()];
}

function fromSummary(product: SummaryProduct): ProductSubscriptionInfo {
  const isoDay = 'YYYY-MM-DD';
  const active = product.active === true;
  const expired = Boolean(product.expiry) && !active;
  const expiryDate = active && product.expiry ? endOf(product.expiry, isoDay) : undefined;
  const type = product.trial === true ? 'trial' : 'subscription';
  const boltOn = (extra?: { id?: number; expiry?: string }): BoltOnInfo => ({
    id: extra?.id,
    expiryDate: extra?.expiry ? endOf(extra.expiry, isoDay) : undefined,
    current: true,
  });
  const state = {
    active,
    expired,
    expiryDate,
    ...(product.stats && { boltOns: [boltOn(product.stats), boltOn(product.sessions)] }),
  };
  return {
    ...state,
    [type]: { id: product.id, active, expired, expiryDate, type },
    current: state,
    type,
    upcoming: [],
    past: expired ? [state] : [],
  };
}
