import { describe, expect, it } from 'vitest';
import { shopUnderTest } from '#local/commerce/shop-under-test';

describe('selling seats at the local service', () => {
  const { send, mailbox, advance } = shopUnderTest();
  const signIn = async (email: string, password = 'Parent12') =>
    (await send('user/auth3/email', { email, password })).jwt as string;
  const payWith = (number: string, { stripeClientSecret }: { stripeClientSecret: string }) =>
    send(`account/checkout/${stripeClientSecret.split('_secret_')[1]}/card`, {
      number,
      returnUrl: 'http://x.localhost/a',
    });
  const statusOf = ({ lookupToken }: { lookupToken: string }) => send(`user/seat-purchase/status/${lookupToken}`);

  const billingAddress = { addressLine1: '1 Low Road', town: 'Fenton', postcode: 'FE1 1AA', country: 'United Kingdom' };
  const order = { orgType: 'family', service: 'qlvo', countryCode: 'GB', seatCount: 4 };
  const signUp = (email: string, own?: object) =>
    send('user/seat-purchase/create-payment', {
      ...order,
      billingAddress,
      intent: 'signup',
      // Four seats at £2.50 a year, with 20 % tax.
      expectedTotal: 12,
      accountDetails: { title: 'Ms', firstName: 'Ada', lastName: 'Fern', password: 'Parent12', email },
      ...own,
    });

  it('founds the family once its card has been charged, at the price that was shown', async () => {
    expect(await signUp('ada@fern.example', { expectedTotal: 11 })).toMatchObject({ error: 'priceChanged', price: 12 });
    const [payment, second] = [await signUp('ada@fern.example'), await signUp('ada@fern.example')];
    expect(await payWith('4000 0000 0000 0002', payment)).toMatchObject({ error: 'card_declined' });
    expect(await statusOf(payment)).toEqual({ status: 'pending' });
    expect(await payWith('4242 4242 4242 4242', payment)).toMatchObject({ status: 'succeeded' });
    expect(await payWith('4242 4242 4242 4242', second)).toMatchObject({ error: 'emailTaken' });

    const { status, autoLoginToken } = await statusOf(payment);
    expect(status).toBe('ready');
    const session = await send(`user/auth3/magic-link/${autoLoginToken}?includeSummary=true`, {});
    expect(session).toMatchObject({ user: { email: 'ada@fern.example' }, qlvo: { active: true } });
    expect(await mailbox()).toContain('Welcome to Quilvo');
  });

  it.each([
    { number: '4000000000000077', later: 'ready' },
    { number: '4000000000000259', later: 'failed' },
  ])('waits for money under way, which ends as $later', async ({ number, later }) => {
    const payment = await signUp('ada@fern.example');
    expect(await payWith(number, payment)).toMatchObject({ status: 'processing' });
    expect(await statusOf(payment)).toMatchObject({ status: 'pending' });
    advance(4000);
    expect(await statusOf(payment)).toMatchObject({ status: later });
  });

  it('leads back from the hosted page, and keeps a paid purchase whose account failed', async () => {
    const payment = await signUp('stuck@fern.example');
    const { page } = await payWith('4000000000003220', payment);
    const { returnTo } = await send(`${page}/pay`, {});
    expect(returnTo).toMatch(/^http:\/\/x\.localhost\/a\?payment_intent=pi_\d+&.*redirect_status=succeeded$/);
    expect(await statusOf(payment)).toEqual({ status: 'payment_complete' });

    const staff = await signIn('staff@quilvo.example', 'Staff123');
    const { data, total } = await send('user/seat-purchase/admin/search?q=stuck@', undefined, staff);
    expect({ status: data[0].status, total }).toEqual({ status: 'paid', total: 1 });
    const repair = () => send(`user/seat-purchase/admin/process-account/${data[0].id}`, {}, staff);
    expect(await repair()).toHaveProperty('orgId');
    expect(await repair()).toMatchObject({ error: 'notPaid' });
    expect(await statusOf(payment)).toMatchObject({ status: 'ready' });
  });

  it('keeps a paid registration that failed, until its form is mended', async () => {
    const staff = await signIn('staff@quilvo.example', 'Staff123');
    const failures = () => send('user/purchase/family/failures', undefined, staff);
    const [{ id, form }] = await failures();
    const fix = (country: string) =>
      send(`user/purchase/family/fix/${id}`, { ...form, OrgDetails: { ...form.OrgDetails, country } }, staff);
    expect(await fix('Nowhere')).toMatchObject({ message: 'We are not able to sell to that country.' });
    expect(await fix('United Kingdom')).toMatchObject({ success: true });
    expect(await failures()).toHaveLength(1);
    expect(await signIn('rowan@sedge.example')).toBeTruthy();
  });

  it('sells more seats, another year and the other product to the own adults alone', async () => {
    const [clara, nils] = [await signIn('parent@osterley.example'), await signIn('parent@fairlop.example')];
    const wanted = { orgId: 201, service: 'qlvo', additionalSeats: 2 };
    expect(await send('user/seat-purchase/seat-addition/pricing', wanted, nils)).toMatchObject({ error: 'notAllowed' });
    // A seat costs 14 pence for the 20 days that are left, without tax.
    const { total, remainingDays } = await send('user/seat-purchase/seat-addition/pricing', wanted, clara);
    expect({ total, remainingDays }).toEqual({ total: 0.34, remainingDays: 20 });
    const more = { ...wanted, billingAddress, expectedTotal: total };
    await payWith('4242424242424242', await send('user/seat-purchase/seat-addition/create-payment', more, clara));

    const year = { ...order, billingAddress, orgId: 201, expectedTotal: 12 };
    const buy = (own: object, token?: string) => send('user/seat-purchase/create-payment', { ...year, ...own }, token);
    expect(await buy({ intent: 'renewal' })).toMatchObject({ error: 'notSignedIn' });
    const renewal = await buy({ intent: 'renewal' }, clara);
    await payWith('4242424242424242', renewal);
    expect(await statusOf(renewal)).toMatchObject({ status: 'ready' });
    expect(await buy({ intent: 'renewal' }, clara)).toMatchObject({ error: 'renewal_queued' });
    await payWith('4242424242424242', await buy({ intent: 'add-product', service: 'cogwick' }, clara));

    const summary = await send('user/auth3/token/refresh?includeSummary=true', undefined, clara);
    expect(summary).toMatchObject({ qlvo: { active: true }, cogwick: { active: true } });
    const { currentSubscription } = await send('account/tuteeSeatCosts?orgId=201', undefined, clara);
    expect(currentSubscription.maxTuteesAllowed).toBe(5);
  });

  it('takes a code off before the tax, and leaves the tax to the provider that works it out', async () => {
    const price = (own: object) => send('user/seat-purchase/pricing', { ...order, ...own });
    expect(await price({ discountCode: 'SAVE10' })).toMatchObject({ discountAmount: 1, taxAmount: 1.8, total: 10.8 });
    expect(await price({ discountCode: 'LASTYEAR' })).not.toHaveProperty('discountCode');
    const abroad = { taxAmount: 0, taxCollectedAtCheckout: true, paymentProvider: 'fastspring' };
    expect(await price({ countryCode: 'US' })).toMatchObject(abroad);
    // In a foreign currency, seats cost 1.65 times the exchanged price; in Japan that makes 598 yen each, without tax.
    expect(await price({ countryCode: 'JP' })).toMatchObject({ currencyPrecision: 0, total: 2392 });
  });
});
