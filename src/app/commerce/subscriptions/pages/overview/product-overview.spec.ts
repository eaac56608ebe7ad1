/*
 * Checks which offers a product's card makes for given subscriptions. Dates are built as distances
 * in days from today, so the cases stay past, current or future whenever the tests run.
 */
import { DateFactory } from '#app/core/display/date-factory';
import type { OrgSubscriptionRow } from '#app/core/session/account/org-products';
import { productOverview } from './product-overview';

const day = (fromToday: number) => DateFactory.new().add(fromToday, 'day');
const span = (start: number, expiry: number) => ({
  service: 1,
  start_date: day(start).format('DD-MM-YYYY'),
  expiry_date: day(expiry).format('DD-MM-YYYY'),
});
/**
 * The id tells the rows apart by their start: the one that starts in 65 days has the id 1065.
 */
const row = (start: number, expiry: number, is_trial: 'y' | 'n' = 'n'): OrgSubscriptionRow => ({
  ...span(start, expiry),
  is_trial,
  id: 1000 + start,
  expiry_date_ts: day(expiry).unix(),
});
const product = { slug: 'qlvo', name: 'Quilvo', theme: { logo: 'own.svg' } } as const;

describe("a product's card", () => {
  it.each([
    ['nothing', [], false],
    ['an expired subscription', [row(-400, -30)], false],
    ['only one to come', [row(5, 370)], false],
    ['a trial', [row(-5, 20, 'y')], false],
    ['a trial and what follows it', [row(-5, 20, 'y'), row(21, 385)], true],
    ['a subscription on its last day', [row(-364, 0)], true],
  ])('offers the renewal or not for %s', (_, subscriptions, canRenew) => {
    const card = productOverview(product, { subscriptions, upgrades: [] }, false);
    // For this product in the first edition, bolt-ons are on offer exactly when the renewal is.
    expect(card).toMatchObject({ canRenew, canAddBoltOns: canRenew });
  });

  it('shows the next start as coming up, with the bolt-ons of that year', () => {
    const subscriptions = [row(-300, 64), row(65, 429), row(430, 794)];
    // The second bolt-on starts on day 430, after the soonest subscription ends on day 429, so it
    // must not show up on the card.
    const upgrades = [span(65, 429), span(430, 794)].map((dates) => ({ ...dates, feature_id: 1 }));
    const { next } = productOverview(product, { subscriptions, upgrades }, false);
    expect(next?.id).toBe(1065);
    // Comparing with a list of one checks the number of bolt-ons as well as the start.
    expect(next?.boltons?.map(({ startDate }) => startDate?.isSame(day(65), 'day'))).toEqual([true]);
  });

  it('has its own name and logo, and no bolt-ons, in the second edition', () => {
    // This subscription can be renewed, so it is the edition alone that rules out the bolt-ons.
    const card = productOverview(product, { subscriptions: [row(-5, 20)], upgrades: [] }, true);
    expect(card).toMatchObject({
      name: 'Merrowin',
      canAddBoltOns: false,
      theme: { logo: 'mrw_logo_2_lines_small.png' },
    });
  });
});
