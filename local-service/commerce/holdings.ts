/*
 * Keeps the subscriptions and bolt-ons of an organisation as rows with a first and a last day,
 * both of which count. Additions go through `firstFreeDay`, which queues a new row behind those of
 * the same product or feature, so that a renewal doesn't overlap what is already held. The readers
 * turn the same rows into three shapes: the full list for the client, a summary for a sign-in and
 * a row for a trust. The present day comes from the clock of the world, not from that of the
 * machine.
 */
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { OrgHoldings, TrustSchoolRow } from '#app/commerce/subscriptions/api/purchase-records';
import type { SummaryProduct } from '#app/core/session/account/org-products';
import { OrgKind, ProductId } from '#app/core/state/codes';
import type { BoltOn, Org, Period, Subscription } from '#local/world/records';
import type { World } from '#local/world/world';

/**
 * `planFor` gives only the plans that aren't trials; a trial's id reaches `addSubscription` from
 * the order.
 */
export const PlanId = { Qlvo: 1, Cogwick: 2, Trust: 3, QlvoTrial: 100, Family: 101, Tutor: 102, CogwickTrial: 200 };
export const BoltOnId = { Stats: 1, Sessions: 4 };
export const boltOnTitles = { [BoltOnId.Stats]: 'Stats Bolt-On', [BoltOnId.Sessions]: 'Sessions Bolt-On' };
export const productIds = { qlvo: ProductId.Qlvo, cogwick: ProductId.Cogwick };

/** The present day at the service, by which the client counts too. */
export const today = (world: World): Dayjs => DateFactory.atService(world.now()).startOf('day');
/**
 * Year, month and day in this order and with fixed widths make the text sort by date. `latest` and
 * `running` compare days as plain strings and would go wrong with another format.
 */
export const dayText = (date: Dayjs): string => date.format('YYYY-MM-DD');
/**
 * It is 0 for today and negative for a day that has passed, which `holdingsOf` reads as expired.
 */
export const daysUntil = (world: World, day: string): number => DateFactory.new(day).diff(today(world), 'day');

/** The first and the last day of a period, given in days from today. */
export const period = (world: World, start: number, expiry: number) => ({
  id: world.nextId(),
  start: dayText(today(world).add(start, 'day')),
  expiry: dayText(today(world).add(expiry, 'day')),
});

/** The subscriptions that an organisation has had, has or will have to a product. */
export const subscriptionsTo = (org: Org, service: ProductId): Subscription[] =>
  org.subscriptions.filter((row) => row.service === service);

const boltOnsOf = (org: Org, featureId: number): BoltOn[] => org.boltOns.filter((row) => row.featureId === featureId);

/** The period that ends last. */
export const latest = <Row extends Period>(rows: readonly Row[]): Row | undefined =>
  rows.toSorted((a, b) => a.expiry.localeCompare(b.expiry)).at(-1);

/**
 * A period still runs on its last day. If several rows contain today, the first in the order of
 * the array is given, which needn't be the one that `latest` finds.
 */
export function running<Row extends Period>(world: World, rows: readonly Row[]): Row | undefined {
  const day = dayText(today(world));
  return rows.find(({ start, expiry }) => start <= day && day <= expiry);
}

/** Days from today to the first day after all these periods. */
export function firstFreeDay(world: World, rows: readonly Period[]): number {
  // The last day is still taken, hence the 1. A period that ends in 5 days gives 6, one that ends
  // today gives 1, and one that ended 3 days ago gives -2, which is raised to 0 so that nothing
  // starts in the past.
  const last = latest(rows);
  return last ? Math.max(0, daysUntil(world, last.expiry) + 1) : 0;
}

/** Adds a subscription that begins when the present one ends. */
export function addSubscription(
  world: World,
  org: Org,
  row: Omit<Subscription, 'id' | 'start' | 'expiry'>,
  expiry: Dayjs,
): void {
  // `period` supplies the id and the start. Its own expiry, which the 0 sets to today, is a filler
  // that the real one replaces, so `expiry` has to stay after the spread.
  const start = firstFreeDay(world, subscriptionsTo(org, row.service));
  org.subscriptions.push({ ...row, ...period(world, start, 0), expiry: dayText(expiry) });
}

export function addBoltOn(world: World, org: Org, featureId: number, expiry: Dayjs): void {
  // Bolt-ons queue by feature, apart from the subscriptions: a second one for the same feature
  // waits for the first, while one for another feature can start today.
  const start = firstFreeDay(world, boltOnsOf(org, featureId));
  org.boltOns.push({ featureId, type: 'subscription', ...period(world, start, 0), expiry: dayText(expiry) });
}

/** The plan by which an organisation of this kind subscribes to a product. */
export function planFor(kind: OrgKind, service: ProductId): number {
  // The kind is tested before the product, because families, tutors and trusts have one plan each
  // whichever product is asked for. Only the remaining kinds get a plan by product.
  if (kind === OrgKind.Family) return PlanId.Family;
  if (kind === OrgKind.Tutor) return PlanId.Tutor;
  if (kind === OrgKind.Trust) return PlanId.Trust;
  return service === ProductId.Qlvo ? PlanId.Qlvo : PlanId.Cogwick;
}

/**
 * The expiry day belongs to the period, so the moment of expiry is the end of that day, in Unix
 * seconds and not milliseconds.
 */
const lastSecond = ({ expiry }: Period) => DateFactory.new(expiry).endOf('day').unix();
/**
 * Turns 2030-08-31 into 31-08-2030. The result no longer sorts by date, so it is only for sending.
 */
const reversed = (day: string) => day.split('-').reverse().join('-');

/** All that an organisation subscribes to, as the client reads it. */
export function holdingsOf(world: World, org: Org): OrgHoldings {
  // The fields that both kinds of rows share. The status looks at the expiry alone, so a queued
  // period that hasn't begun is "active" too.
  const sent = (row: Period) => ({
    id: row.id,
    type: row.type,
    start_date: reversed(row.start),
    expiry_date: reversed(row.expiry),
    expiry_date_ts: lastSecond(row),
    status: daysUntil(world, row.expiry) < 0 ? 'expired' : 'active',
  });
  return {
    subscriptions: org.subscriptions.map((row) => ({
      ...sent(row),
      plan_id: row.planId,
      service: row.service,
      is_trial: row.type === 'trial' ? 'y' : 'n',
    })),
    upgrades: org.boltOns.map((row) => ({
      ...sent(row),
      feature_id: row.featureId,
      service: ProductId.Qlvo,
      title: boltOnTitles[row.featureId],
    })),
  };
}

/** What the answer to a sign-in says about a product. */
export function productSummary(world: World, org: Org, service: ProductId): SummaryProduct {
  // `active` asks whether a row runs today, but the plan, expiry and trial flag come from the row
  // that ends last. With a trial running and a paid subscription queued behind it, the summary is
  // active with `trial` false. Without any rows, those three fields are left out.
  const rows = subscriptionsTo(org, service);
  const last = latest(rows);
  const boltOn = (id: number) => {
    const own = boltOnsOf(org, id);
    // Undefined unless the bolt-on runs today. The expiry is that of the last one in the queue, so
    // a renewal bought early shows at once.
    return running(world, own) && { id, expiry: latest(own)?.expiry };
  };
  return {
    active: running(world, rows) !== undefined,
    ...(last && { id: last.planId, expiry: last.expiry, trial: last.type === 'trial' }),
    ...(service === ProductId.Qlvo && { stats: boltOn(BoltOnId.Stats), sessions: boltOn(BoltOnId.Sessions) }),
  };
}

export function trustSchoolRow(org: Org): TrustSchoolRow {
  // Builds two columns from a prefix: "cw" gives `cwType` and `cwExpiry`. Without rows it gives
  // undefined, which spreads to nothing, so both columns are missing rather than empty. A period
  // that has ended still fills them.
  const columns = (prefix: string, rows: readonly Period[]) => {
    const last = latest(rows);
    return last && { [`${prefix}Type`]: last.type, [`${prefix}Expiry`]: lastSecond(last) };
  };
  return {
    name: org.name,
    ...columns('qlvo', subscriptionsTo(org, ProductId.Qlvo)),
    ...columns('qlvoStats', boltOnsOf(org, BoltOnId.Stats)),
    ...columns('qlvoSessions', boltOnsOf(org, BoltOnId.Sessions)),
    ...columns('cw', subscriptionsTo(org, ProductId.Cogwick)),
  };
}
