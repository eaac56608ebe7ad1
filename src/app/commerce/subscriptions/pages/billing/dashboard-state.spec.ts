/*
 * Checks how a renewal answer and the list of past subscriptions turn into a plan's state, and how
 * an expiry date is written out. Each row names only the fields it is about, because toMatchObject
 * ignores the others.
 */
import { DateFactory } from '#app/core/display/date-factory';
import { buildState, formatExpiry } from './dashboard-state';

describe("the state of a family's plan", () => {
  const today = DateFactory.atService().format('YYYY-MM-DD');
  // The 9 days are there to be dropped: without a running subscription buildState returns 0,
  // whatever the answer says.
  const lapsed = { eligible: false, reason: 'no_active_subscription', daysRemaining: 9 };

  // The rows sit on the edges of the rules. 31 days is active and 30 is already expiring soon; 0
  // days is expired unless the expiry is today. The service may come as the text "1", and a row
  // for product 2 doesn't count as a past "qlvo" plan.
  it.each([
    [{ eligible: true, daysRemaining: 31 }, 1, { status: 'active', canRenew: true }],
    [{ eligible: true, daysRemaining: 30 }, 1, { status: 'expiring-soon' }],
    [{ eligible: true }, 1, { status: 'expired', canRenew: true }],
    [{ eligible: true, daysRemaining: 0, currentExpiry: today }, 1, { status: 'expiring-soon', canRenew: true }],
    [
      { reason: 'too_early', daysRemaining: 200 },
      1,
      { status: 'active', canRenew: false, ineligibleReason: 'too_early' },
    ],
    [{ reason: 'renewal_queued', daysRemaining: 5 }, 1, { status: 'expiring-soon', canRenew: false }],
    [lapsed, '1', { status: 'expired', daysRemaining: 0 }],
    [lapsed, 2, { status: 'never-subscribed' }],
  ])('follows from %j and a subscription to product %s', (eligibility, service, state) => {
    expect(buildState(eligibility, 'qlvo', [{ service }])).toMatchObject(state);
  });

  it.each([
    ['2026-03-05', '5 March 2026'],
    ['05-03-2026', '5 March 2026'],
    ['2026-03-05T00:00:00', '2026-03-05T00:00:00'],
    ['', ''],
  ])('shows the expiry "%s" as "%s"', (text, shown) => expect(formatExpiry(text)).toBe(shown));
});
