/*
 * Tests the choosing functions on a small catalogue built with the real processItems and at a
 * fixed current time. The first cases probe both edges of the renewal window, and the last test
 * removes one of two chosen plans.
 */
import { DateFactory } from '#app/core/display/date-factory';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { processItems } from '#app/commerce/subscriptions/api/catalogue';
import { nothingChosen, preselection, toggleSub } from './choosing';

const now = DateFactory.new('2027-03-10T10:00');
const catalogueOf = (...ids: number[]) =>
  processItems(
    {
      services: [{ id: 1, name: 'Quilvo', slug: 'qlvo' }],
      currency: { precision: 2 },
      products: ids.map((id) => ({ id, type: 'plan', is_trial: 'n', service: 1, cost: 100, days: 365 })),
    },
    String,
  );

describe('choosing plans', () => {
  // A renewal is proposed from 30 days before the end until 30 days after it.
  it.each([
    [30, [1]],
    [31, []],
    [-30, [1]],
    [-31, []],
  ])('preselects the renewal of a subscription with %i days left: %j', (days, plans) => {
    const expiry = now.add(days, 'day');
    const dates = { start_date: '01-01-2026', expiry_date: expiry.format('DD-MM-YYYY'), expiry_date_ts: expiry.unix() };
    const rows = [{ service: 1, is_trial: 'n' as const, ...dates }];
    // For a signed-in school there are no rows.
    const buyer = { held: orgProductInfo(rows, [], now).products, rows: days < 0 ? rows : [], requested: null, now };
    // Outside the window the list is [] and not undefined, because toggleSub removes the whole
    // entry only for a product that the school doesn't have.
    expect(preselection(catalogueOf(1), 'renew', buyer).choices.qlvo?.plans).toEqual(plans);
  });

  it('keeps the other of two plans when one is unticked', () => {
    const [product] = catalogueOf(1, 7);
    const buyer = { requested: null, now };
    // Goes from no plans to [1] and then to [1, 7], the state from which plan 1 is unticked.
    const both = [1, 7].reduce((state, id) => toggleSub(state, product, id, true, buyer), nothingChosen);
    expect(toggleSub(both, product, 1, false, buyer).choices.qlvo?.plans).toEqual([7]);
  });
});
