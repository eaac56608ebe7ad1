/*
 * Checks buying from the outside, through the calls that a client makes: card and invoice orders
 * of schools, family plans and renewals. Results are read back by signing in and by counting
 * mails, not by looking into the stored data. Several tests repeat a call on purpose, to show that
 * one order or payment has its effect only once.
 */
import { describe, expect, it } from 'vitest';
import { shopUnderTest } from '#local/commerce/shop-under-test';

/** A year of Quilvo: £124.50 and 20 % tax. */
const payment_expected_price = 149.4;
/** In pence: three seats at £2.50 a year, with 20 % tax. */
const threeSeats = 900;

describe('buying at the local service', () => {
  const { send, mailbox } = shopUnderTest();
  // The older calls expect their arguments wrapped in `b` and wrap their reply in `data`.
  const legacy = async (name: string, b: unknown, token?: string) =>
    (await send(`legacy/apiV3/a/e/Subscription/f/${name}`, { b }, token)).data;
  const signIn = (email: string, password: string) => send('user/auth3/email?includeSummary=true', { email, password });
  // Makes a payment of `amount` pence and completes it on the checkout page, whose key is the part
  // of the client secret after "_secret_". The id returned is what the family calls take as
  // `StripeTokenV2`.
  const paid = async (amount: number) => {
    const { id, clientSecret } = await send('account/stripeSetup', { amount, currency: 'GBP' });
    await send(`account/checkout/${clientSecret.split('_secret_')[1]}/pay`, {});
    return id;
  };

  it('delivers a card order when it is paid, once, and never after it was cancelled', async () => {
    const wanted = { plans: [1], upgrades: [], discounts: [], payment_expected_price, purchaseType: 'cc' };
    // Each call places a new order for school 603 and returns the address of its payment page.
    const checkout = async () =>
      (await send('user/org/update', { ...wanted, organisation_id: 603 })).stripeCheckout.url;
    // Signs in anew each time, so that the reply shows the plan as it stands at that moment.
    const isActive = async () => (await signIn('manager@lapsley.example', 'Manager1')).qlvo.active;

    const cancelled = await checkout();
    expect((await send(`${cancelled}/cancel`, {})).returnTo).toMatch(/\/cancelled$/);
    expect(await send(`${cancelled}/pay`, {})).toMatchObject({ error: 'cancelled' });
    const url = await checkout();
    // Neither the cancelled order nor the unpaid one may have started the plan.
    expect(await isActive()).toBe(false);
    await send(`${url}/pay`, {});
    // Paying again still leads to the success page; the single receipt below shows that nothing
    // was delivered twice.
    expect((await send(`${url}/pay`, {})).returnTo).toMatch(/\/success$/);
    expect(await isActive()).toBe(true);
    expect((await mailbox()).match(/Receipt Q-/g)).toHaveLength(1);
  });

  it('founds a school beside one of that name, once when the browser repeats the call', async () => {
    const wanted = { plans: [1], upgrades: [], discounts: [], payment_expected_price, purchaseType: 'invoice' };
    const school = { organisation_name: 'Lapsley Primary School', payment_currency_id: 235 };
    const order = {
      ...wanted,
      ...school,
      user_email: 'manager@lapsley.example',
      billing_email: 'office@lapsley.example',
    };
    const { orgId } = await send('user/org/register', order);
    // The identical order must return the school founded before, and only one invoice may have
    // been sent.
    expect(await send('user/org/register', order)).toEqual({ orgId });
    expect((await mailbox()).match(/Invoice Q-/g)).toHaveLength(1);
    const { orgs } = await send('account/userexistsFull?email=manager@lapsley.example');
    expect(orgs.map(({ id }: { id: number }) => id)).toEqual([603, orgId]);
    // The manager now belongs to two schools, and signing in still leads to the first.
    expect(await signIn('manager@lapsley.example', 'Manager1')).toMatchObject({ org: { id: 603 } });
  });

  it('founds a family that has paid in full, and only once', async () => {
    const form = {
      Parent: { last_name: 'Fern', email_address: 'ada@fern.example', password: 'Parent12' },
      OrgDetails: { country: 'United Kingdom' },
      Purchase: { plan: { id: 101, tuteeCount: 3 } },
    };
    // 800 pence for a plan of 900 is refused, and the full payment below must still succeed with
    // the same form.
    expect(await legacy('subscribeFamily', { ...form, StripeTokenV2: await paid(threeSeats - 100) })).toHaveProperty(
      'errors.form',
    );
    const whole = { ...form, StripeTokenV2: await paid(threeSeats) };
    const { org_id } = await legacy('subscribeFamily', whole);
    // The same payment can't found a second family.
    expect(await legacy('subscribeFamily', whole)).toHaveProperty('errors.form');
    expect(await signIn('ada@fern.example', 'Parent12')).toMatchObject({ org: { id: org_id }, qlvo: { active: true } });
  });

  it('lets a plan be renewed near its end, and once', async () => {
    const eligibility = (orgId: number, token: string) =>
      send(`user/seat-purchase/renewal-eligibility/${orgId}/qlvo`, undefined, token);
    const { jwt: parent } = await signIn('parent@osterley.example', 'Parent12');
    const { jwt: tutor } = await signIn('tutor@quickstep.example', 'Tutor123');
    // The tutor may ask about 301, whose plan has too long to run, but not about the family 201.
    expect(await eligibility(301, tutor)).toMatchObject({ eligible: false, reason: 'too_early' });
    expect(await eligibility(201, tutor)).toMatchObject({ error: 'notAllowed' });
    expect(await eligibility(201, parent)).toMatchObject({ eligible: true, daysRemaining: 20, seatCount: 3 });
    await legacy('extendFamily', { orgId: 201, StripeTokenV2: await paid(threeSeats) }, parent);
    // The renewal waits for the current plan to end, and while it waits no other can be bought.
    expect(await eligibility(201, parent)).toMatchObject({ eligible: false, reason: 'renewal_queued' });
  });
});
