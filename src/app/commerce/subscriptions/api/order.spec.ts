/*
 * Follows prices from a raw catalogue reply through `processItems` and `totalOf` to the order that
 * `formatSubmission` builds. The offers are made once and shared by the tests, so no test may
 * change them; variations go through the `order` helper instead.
 */
import { totalOf, trialOnly } from '#app/commerce/subscriptions/model/form-rules';
import type { ProductSelection, SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { processItems } from './catalogue';
import { formatSubmission } from './order-submission';

/**
 * Ids and costs mix strings and numbers on purpose of coverage: service "1" must match service 1.
 * The names on the left rely on the result keeping the order of `services`.
 */
const [qlvo, cogwick] = processItems(
  {
    services: [
      { id: 1, name: 'Quilvo', slug: 'qlvo' },
      { id: 2, name: 'Cogwick', slug: 'cogwick' },
    ],
    currency: { precision: 2 },
    products: [
      { id: '1', type: 'plan', is_trial: 'n', service: 1, cost: '10.0041234', days: 365 },
      { id: 7, type: 'plan', is_trial: 'n', is_offered: 'f', service: 1, cost: 1, days: 365 },
      { id: 4, type: 'feature', feature_type: 1, label: 'sessions', service: '1', cost: 5.0056, days: 365 },
      { id: 200, type: 'plan', is_trial: 'y', is_offered: 'f', service: 2, cost: 0, days: 28 },
    ],
  },
  (name) => `about ${name}`,
);
const paid = { name: 'Quilvo', subscriptions: qlvo.subscriptions, boltOns: qlvo.boltOns };
const tried = { name: 'Cogwick', trial: cogwick.trial };
const london = { currency: 'GBP', currency_precision: 2, vat_percent: 20 };

/**
 * `rest` is spread last, so a test can replace any default, even the computed total. By default
 * there is no payment, and the empty billing record makes the school's address count.
 */
function order(productSelection: ProductSelection, rest: Partial<SubscriptionForm> = {}) {
  const form: SubscriptionForm = {
    location: null,
    school: { name: 'Larkhill', town: 'Ely' },
    teachers: [],
    billing: {},
    newUser: {},
    summary: true,
    preSummary: true,
    comments: {},
    terms: {},
    payment: null,
    submission: false,
    products: { productSelection },
    total: totalOf(london, productSelection),
    ...rest,
  };
  // The round trip through JSON drops undefined fields, so the tests see only what would be sent.
  return JSON.parse(JSON.stringify(formatSubmission(form, ''))) as Record<string, unknown>;
}

describe("a school's order", () => {
  it('offers what is on sale, and a trial in any case', () => {
    // The price of a plan keeps five decimals, that of a bolt-on one more than the currency has.
    expect(qlvo).toMatchObject({
      subscriptions: [{ cost: 10.00412, desc: 'about qlvo' }],
      boltOns: [{ cost: 5.006, desc: 'about sessions' }],
      trial: { enabled: false },
    });
    // Row 200 is marked as not on offer, yet it is found, because trials are picked from the
    // unfiltered rows.
    expect(cogwick.trial).toMatchObject({ enabled: true, id: 200 });
    expect(cogwick).not.toHaveProperty('boltOns');
  });

  it('costs its rounded lines and the tax on their sum', () => {
    // The lines count as 10.00 and 5.01, together 15.01; 20 per cent of that is 3.002, which gives
    // 18.01. Plan 200 comes first because `cogwick` is the first key of the selection.
    expect(order({ cogwick: tried, qlvo: paid })).toMatchObject({
      payment_expected_price: 18.01,
      plans: [200, 1],
      upgrades: [4],
      matchPlans: true,
    });
    expect(order({ qlvo: { ...paid, matchExpiry: false } })['matchPlans']).toBe(false);
    expect([trialOnly({ cogwick: tried }), trialOnly({ cogwick: tried, qlvo: paid })]).toEqual([true, false]);
  });

  it("bills the school's address where no other was asked for, and sends no empty fields", () => {
    const trial = order({ cogwick: tried });
    expect(trial).toMatchObject({ purchaseType: 'trialOnly', billing_town: 'Ely', invoice_purchase_order: null });
    // The school has no id and the new user is empty, so those fields are undefined and vanish.
    expect(Object.keys(trial).filter((field) => /^(via|new_|active_|organisation_id)/.test(field))).toEqual([]);
  });

  it('is free only when it costs nothing', () => {
    expect(order({ cogwick: tried }, { payment: { type: 'free' } })['purchaseType']).toBe('free');
    // The total here is 18.01, so `formatSubmission` throws before it builds anything.
    expect(() => order({ qlvo: paid }, { payment: { type: 'free' } })).toThrow('Invalid value');
  });
});
