import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import { LanguageService } from '#app/shell/i18n/language.service';
import type { PaymentProgress } from './payment-progress';
import type { SeatPurchaseConfig } from './seat-purchase-records';
import { SeatPurchaseService } from './seat-purchase.service';

const country = (code: string, purchaseAllowed = true) => ({ code, name: code, currency: 'GBP', purchaseAllowed });
/**
 * The limits of 3 and 50 seats and the default country GB are what later expectations are worked
 * out from. The cast is needed because only part of the record is filled in.
 */
const config = {
  orgType: 'family',
  service: 'qlvo',
  product: { id: 1, minSeats: 3, maxSeats: 50 },
  defaultCountryCode: 'GB',
  countries: [country('AQ', false), country('GB'), country('FR'), country('XX')],
} as SeatPurchaseConfig;
/**
 * Differs from the defaults on purpose: FR instead of GB and 5 seats instead of the minimum of 3,
 * so a renewal that fell back on the configuration would show.
 */
const record = {
  eligible: true,
  orgType: 'family',
  countryCode: 'FR',
  seatCount: 5,
  billingAddress: { town: 'Lille' },
};

/** What the service answers, by the end of the path. Any other call is refused. */
type Answers = Record<string, unknown>;

function setUp(answers: Answers) {
  // Answers passed by a test come last and so replace the defaults, even with undefined, which
  // turns a path into a failing one. The same object is returned to the test, so a later change to
  // it holds from the next request on.
  const given: Answers = {
    'config/family/qlvo': config,
    // Echoes the number of seats as the total, so 5 seats cost 5 and a price shows which request
    // it belongs to.
    pricing: (body: { seatCount: number }) => ({ seatCount: body.seatCount, total: body.seatCount, currency: 'GBP' }),
    'renewal-eligibility/201/qlvo': record,
    ...answers,
  };
  // Serves both GET and POST. A function among the answers gets the request body and may return a
  // promise, which delays or rejects the request; a missing answer becomes a 503, which stands for
  // a service that can't be reached.
  const ask = vi.fn(async (path: string, body?: unknown) => {
    const answer = given[path.replace('seat-purchase/', '')];
    if (answer === undefined) throw new HttpErrorResponse({ status: 503 });
    return typeof answer === 'function' ? answer(body) : answer;
  });
  const stored = new Map<string, unknown>();
  const storage = {
    getKeys: vi.fn(async () => [...stored.keys()]),
    getJson: vi.fn(async (key: string) => stored.get(key) ?? null),
    storeJsonAtOnce: vi.fn(async (key: string, value: unknown) => void stored.set(key, value)),
    removeItem: vi.fn(async (key: string) => void stored.delete(key)),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      {
        provide: NestService,
        useValue: {
          get: ask,
          // Drops the first argument so that the path comes first in every recorded call, as it
          // does for GET.
          post: (_effect: string, path: string, body: never) => ask(path, body),
          sanitizeUrlSegment: encodeURIComponent,
        },
      },
      { provide: StorageService, useValue: storage },
      { provide: LanguageService, useValue: { getLocaleTag: () => 'en-GB' } },
    ],
  });
  // Gives the bodies in the order of the calls. A GET has none and yields undefined, but still
  // counts, so the length of the list tells how often a path was asked.
  const bodies = (end: string) => ask.mock.calls.filter(([path]) => path.endsWith(end)).map(([, body]) => body);
  return { purchase: TestBed.inject(SeatPurchaseService), given, storage, stored, bodies };
}

describe('a seat purchase', () => {
  it('shows the price of the latest choice, whichever answer comes last', async () => {
    const answers: ((pricing: unknown) => void)[] = [];
    const { purchase, given } = setUp({});
    await purchase.loadConfig('family', 'qlvo');
    // Set only after the configuration has loaded, so that the list holds just the two requests
    // made below, each open until the test resolves it.
    given['pricing'] = () => new Promise((resolve) => answers.push(resolve));
    const prices = [4, 5].map((seatCount) => {
      purchase.updateFormData({ seatCount });
      return purchase.calculatePricing();
    });
    // Both requests must be open at the same time, otherwise answering them in reverse would prove
    // nothing. The answer for 5 seats then comes first and the outdated one for 4 seats last.
    await vi.waitFor(() => expect(answers).toHaveLength(2));
    answers[1]({ seatCount: 5 });
    answers[0]({ seatCount: 4 });
    await Promise.all(prices);
    expect(purchase.pricing()?.seatCount).toBe(5);
    expect(purchase.pricingLoading()).toBe(false);
  });

  it('leaves nothing of a page that was left to the next one', async () => {
    let answer: (config: unknown) => void = () => undefined;
    const { purchase } = setUp({ 'config/family/qlvo': () => new Promise((resolve) => (answer = resolve)) });
    const ended = vi.fn();
    // Not awaited, because this promise is expected never to settle once the page is reset;
    // waiting for it would hang the test.
    void purchase.loadConfig('family', 'qlvo').finally(ended);
    await purchase.reset();
    answer(config);
    // A timer runs only after all waiting promise callbacks, so the late configuration has had its
    // chance to do harm before the checks.
    await new Promise((resolve) => setTimeout(resolve));
    expect(purchase.config()).toBeNull();
    expect(purchase.configLoading()).toBe(false);
    // Neither success nor failure is reported, so code that waits for the configuration doesn't go
    // on for a page that was left.
    expect(ended).not.toHaveBeenCalled();
  });

  it('renews in the own country, with the present seats', async () => {
    const { purchase, bodies } = setUp({});
    await purchase.loadRenewalConfig(201, 301, 'qlvo');
    expect(purchase.formData()).toMatchObject({
      seatCount: 5,
      country: { code: 'FR' },
      billingAddress: { town: 'Lille' },
    });
    expect(bodies('pricing').at(-1)).toMatchObject({ seatCount: 5, countryCode: 'FR' });
  });

  it.each([
    [{ eligible: false, reason: 'too_early' }, 'Not eligible for renewal: too_early'],
    [{}, 'Not eligible for renewal: undefined'],
  ])('is not a renewal for %s', async (eligibility, error) => {
    const { purchase, bodies } = setUp({ 'renewal-eligibility/201/qlvo': eligibility });
    // A refusal is returned as the very object the service sent, not thrown. An answer without the
    // eligible field counts as a refusal too, and the configuration isn't even requested.
    expect(await purchase.loadRenewalConfig(201, 301, 'qlvo')).toBe(eligibility);
    expect(purchase.configError()).toBe(error);
    expect(bodies('config/family/qlvo')).toHaveLength(0);
  });

  // AQ is listed but closed to purchases, while ZZ isn't in the list at all. Both must end in the
  // same error rather than fall back on the default country.
  it.each(['AQ', 'ZZ'])('sells nothing to an organisation in %s', async (countryCode) => {
    const { purchase } = setUp({ 'renewal-eligibility/201/qlvo': { ...record, countryCode } });
    await expect(purchase.loadAddProductConfig(201, 301, 'qlvo')).rejects.toThrow('unavailable');
    expect(purchase.configError()).toContain('unavailable');
  });

  // The most that can be added is the product's 50 less the present seats, but at least 1: 50 - 10
  // = 40, 50 - 49 = 1, and 50 - 60 = -10 becomes 1.
  it.each([
    [10, 40],
    [49, 1],
    [60, 1],
  ])('adds seats to %i: one at first, %i at most', async (currentSeatCount, maxSeats) => {
    // One seat at 2 plus 20% tax makes 2.4. The quote names its fields differently from an
    // ordinary price, and the last check shows them translated: additionalSeats to seatCount,
    // unitPricePreVat to unitPrice, vatRate to taxRate.
    const quote = { additionalSeats: 1, currentSeatCount, unitPricePreVat: 2, total: 2.4, vatRate: 0.2 };
    const { purchase } = setUp({ 'seat-addition/pricing': quote });
    await purchase.loadSeatAdditionConfig(201, 301, 'qlvo');
    expect(purchase.selectedProduct()).toMatchObject({ minSeats: 1, maxSeats });
    expect(purchase.seatCount()).toBe(1);
    expect(purchase.pricing()).toMatchObject({ seatCount: 1, unitPrice: 2, taxRate: 0.2, total: 2.4 });
  });

  it('orders what the price on display holds, though the browser keeps nothing', async () => {
    const discounted = { seatCount: 3, total: 6, discountAmount: 1, discountCode: 'SAVE10' };
    const { purchase, given, storage, bodies } = setUp({ pricing: discounted, 'create-payment': { lookupToken: 't' } });
    storage.storeJsonAtOnce.mockRejectedValue(new Error('no storage'));
    await expect(purchase.createPayment()).rejects.toThrow('Missing required data');
    await purchase.loadConfig('family', 'qlvo');
    // The form has no discount code, so the SAVE10 in the order can only come from the price on
    // display.
    purchase.updateFormData({
      accountDetails: { email: 'a@b.example', password: 'Secret1!' },
      billingAddress: {},
      discountCode: undefined,
    });
    // From here on pricing fails with a 503. The earlier price of 6 must survive that failure, as
    // the order states it as the expected total.
    delete given['pricing'];
    await expect(purchase.calculatePricing()).rejects.toBeInstanceOf(HttpErrorResponse);
    await purchase.createPayment();
    const [order] = bodies('create-payment');
    expect(order).toMatchObject({ expectedTotal: 6, discountCode: 'SAVE10', intent: 'signup', language: 'en-GB' });
    expect(order).not.toHaveProperty('testMode');
    expect(purchase.paymentResponse()).toEqual({ lookupToken: 't' });
  });
});

const minutes = 60_000;

describe('a payment that has begun', () => {
  // Both times are read from the fake clock at the moment of the call, so advancing the clock
  // afterwards ages the record. Fields in the last argument replace the defaults.
  const record = (progress: PaymentProgress, own: object = {}) => ({
    email: 'a@b.example',
    lookupToken: 't',
    createdAt: Date.now(),
    changedAt: Date.now(),
    progress,
    ...own,
  });
  // A function, so that the rejection arises only when the request is made. Its 404 means the
  // service doesn't know the payment, unlike the 503 of a missing answer.
  const unknown = () => Promise.reject(new HttpErrorResponse({ status: 404 }));
  const keep = (stored: Map<string, unknown>, ...records: ReturnType<typeof record>[]) => {
    for (const entry of records) stored.set(`seat_purchase_pending:${entry.lookupToken}`, entry);
  };

  beforeEach(() => vi.useFakeTimers());
  // The session storage outlives the injector of a test, so an order kept there would turn up in
  // the next one.
  afterEach(() => {
    vi.useRealTimers();
    sessionStorage.clear();
  });

  // The last value is the status that a newly opened page follows; with null it sells instead. After half an hour, a
  // card of which nobody has heard counts as not charged, and a finished purchase isn't shown again.
  it.each([
    ['open', 1, 'pending', null],
    ['open', 1, 'payment_complete', 'payment_complete'],
    ['sent', 1, 'pending', 'pending'],
    ['sent', 31, 'pending', null],
    ['sent', 31, 'no answer', 'pending'],
    ['sent', 1, 'failed', null],
    ['underway', 5000, 'pending', 'pending'],
    ['underway', 5000, 'failed', null],
    ['taken', 5000, 'no answer', 'pending'],
    ['taken', 5000, 'payment_complete', 'payment_complete'],
    ['taken', 1, 'failed', 'failed'],
    ['taken', 1, 'unknown', null],
    ['done', 1, 'ready', 'ready'],
    ['done', 31, 'ready', null],
  ] as const)(
    '%s for %i minutes, of which the service says "%s", is found as %s',
    async (progress, age, answer, found) => {
      // The difference counts for a payment that was taken: with no answer it is still followed as
      // pending, but once the service doesn't know it, nothing is found.
      const told = answer === 'unknown' ? unknown : answer === 'no answer' ? undefined : { status: answer };
      const { purchase, stored } = setUp({ 'status/t': told });
      keep(stored, record(progress));
      vi.advanceTimersByTime(age * minutes);
      expect((await purchase.checkAndResumePendingPurchase())?.status ?? null).toBe(found);
    },
  );

  it.each([
    ['signup', 'a@b.example', true],
    ['signup', 'renewal-201', false],
    ['renewal', 'renewal-201', true],
    ['renewal', 'renewal-202', false],
    ['add-seats', 'seat-addition-201', true],
    // A renewal under way may be for the same year.
    ['add-product', 'renewal-201', true],
    ['add-seats', 'a@b.example', false],
  ] as const)('%s takes up "%s": %s', async (intent, email, isOwn) => {
    // The organisation is 201 in every row, even for a signup, so only the intent and the owner
    // written in the email field decide. A renewal for 202 therefore belongs to somebody else.
    const { purchase, stored } = setUp({ 'status/t': { status: 'payment_complete' } });
    keep(stored, record('taken', { email }));
    purchase.setIntent(intent);
    purchase.setExistingOrgContext(201, 301);
    const resumed = await purchase.checkAndResumePendingPurchase();
    expect(resumed?.status).toBe(isOwn ? 'payment_complete' : undefined);
    // A record that isn't taken up stays in the store, where the purchase it belongs to can still
    // find it.
    expect(stored.size).toBe(1);
  });

  it.each([
    ['pi_1', 'paid', 'pending', 'pending'],
    ['pi_1', 'paid', 'failed', 'failed'],
    ['pi_1', 'declined', 'pending', undefined],
    ['pi_1', 'declined', 'payment_complete', 'payment_complete'],
    ['pi_0', 'paid', 'pending', undefined],
  ] as const)(
    'pi_1 counts when the bank leads back for %s as %s: %s is %s',
    async (reference, answer, status, found) => {
      const { purchase, stored } = setUp({ 'status/t': { status } });
      // For the foreign reference the record is merely open. A sent one would be followed as
      // pending anyway and would hide whether pi_0 was wrongly taken for pi_1.
      keep(stored, record(reference === 'pi_1' ? 'sent' : 'open', { reference: 'pi_1' }));
      expect((await purchase.checkAndResumePendingPurchase({ reference, answer }))?.status).toBe(found);
    },
  );

  async function offered(answers: Answers = {}) {
    // Each new payment gets the next token, so a test can tell from t or u whether a session was
    // used again or newly made. The part before the secret, such as pi_t, is the reference with
    // which the bank leads back.
    const sessions = ['t', 'u', 'v'].map((lookupToken) => ({
      lookupToken,
      stripeClientSecret: `pi_${lookupToken}_secret_1`,
    }));
    const shop = setUp({ 'create-payment': () => sessions.shift(), 'status/t': { status: 'pending' }, ...answers });
    await shop.purchase.loadConfig('family', 'qlvo');
    shop.purchase.updateFormData({
      accountDetails: { email: 'a@b.example', password: 'Secret1!' },
      billingAddress: {},
    });
    await shop.purchase.createPayment();
    return shop;
  }

  it.each([
    ['open', 'pending', true],
    ['sent', 'pending', false],
    ['sent', 'no answer', false],
    ['taken', 'payment_complete', false],
    ['done', 'ready', false],
    ['sent', 'failed', true],
  ] as const)('in another tab, %s and "%s", lets this one charge a card: %s', async (progress, status, mayCharge) => {
    const { purchase, stored } = await offered({ 'status/other': status === 'no answer' ? undefined : { status } });
    // Makes the other tab's record one millisecond newer than this tab's own.
    vi.advanceTimersByTime(1);
    keep(stored, record(progress, { lookupToken: 'other' }));
    expect(await purchase.beginPaying()).toBe(mayCharge);
    // When charging is refused, the payment found in the other tab replaces the one on offer, so
    // that the last step shows its fate.
    expect(purchase.paymentResponse()?.lookupToken).toBe(mayCharge ? 't' : 'other');
    expect(purchase.paidBefore()).toBe(!mayCharge);
  });

  it('is offered again while nobody knows what became of its card, and keeps no password', async () => {
    const { purchase, bodies } = await offered();
    await purchase.beginPaying();
    // Without an answer the order stays in the session storage, since the card may or may not have
    // been charged.
    purchase.endPaying();
    expect(sessionStorage.getItem('seat_purchase_order')).not.toContain('Secret1!');
    expect(await purchase.isUnpaid()).toBe(true);
    purchase.clearForPaymentRetry();
    // The state was just cleared, so t comes from the kept order and no request is sent. A
    // declined card ends the order instead, and the next payment gets u; hence two requests for
    // three calls.
    expect((await purchase.createPayment()).lookupToken).toBe('t');
    await purchase.beginPaying();
    purchase.endPaying('declined');
    expect((await purchase.createPayment()).lookupToken).toBe('u');
    expect(bodies('create-payment')).toHaveLength(2);
  });

  it("is forgotten in the tab once it was paid on the bank's page", async () => {
    const { purchase, given } = await offered();
    await purchase.beginPaying();
    await purchase.reset();
    given['status/t'] = { status: 'pending' };
    await purchase.checkAndResumePendingPurchase({ reference: 'pi_t', answer: 'paid' });
    expect(purchase.restoreOrder()).toBeNull();
  });

  it('shows nothing of its buyer to the next user of the tab', async () => {
    const { purchase } = await offered();
    await purchase.beginPaying();
    purchase.endPaying();
    await purchase.reset();
    expect(purchase.restoreOrder()).toBe('payable');
    // A reset alone leaves the order payable, as the check before shows. Only clearing the tab's
    // memory removes it, and the second reset empties the form that restoring had filled.
    tabMemory.clear();
    await purchase.reset();
    expect(purchase.restoreOrder()).toBeNull();
    expect(purchase.formData().accountDetails).toBeUndefined();
  });

  it.each([
    ['no answer', 'sent', false],
    ['pending', 'underway', false],
    ['payment_complete', 'sent', false],
    ['pending', 'sent', true],
    ['failed', 'sent', true],
    ['failed', 'taken', false],
  ] as const)('may be made anew after "%s" when it was %s: %s', async (status, progress, isUnpaid) => {
    const { purchase, given } = await offered();
    await purchase.beginPaying();
    // Leads the payment to the wanted progress through the provider's answer: none leaves it sent,
    // while paid makes it taken. Once taken, even a failed status doesn't make it unpaid.
    purchase.endPaying(({ sent: undefined, underway: 'underway', taken: 'paid' } as const)[progress]);
    given['status/t'] = status === 'no answer' ? undefined : { status };
    expect(await purchase.isUnpaid()).toBe(isUnpaid);
  });

  it('is asked about until that is final, whatever requests fail, and shown again until it is left', async () => {
    const { purchase, given, stored } = setUp({ 'status/t': { status: 'pending' } });
    keep(stored, record('taken'));
    await purchase.checkAndResumePendingPurchase();
    const seen: string[] = [];
    // Not awaited yet, as the polling moves on only while the test advances the clock: pending at
    // 0 seconds, a failed request at 2, ready at 4. The failed one is skipped and never reaches
    // the callback.
    const end = purchase.pollPurchaseStatus(({ status }) => seen.push(status));
    await vi.advanceTimersByTimeAsync(0);
    delete given['status/t'];
    await vi.advanceTimersByTimeAsync(2000);
    given['status/t'] = { status: 'ready' };
    await vi.advanceTimersByTimeAsync(2000);
    expect(await end).toEqual({ status: 'ready' });
    expect(seen).toEqual(['pending', 'ready']);
    expect(await purchase.checkAndResumePendingPurchase()).toEqual({ status: 'ready' });
    // Leaving a finished payment is what makes the purchase forget it; until then it can be shown
    // again.
    await purchase.reset();
    expect(await purchase.checkAndResumePendingPurchase()).toBeNull();
  });

  it('can be asked about again after two minutes without an end', async () => {
    const { purchase, stored, bodies } = setUp({ 'status/t': { status: 'pending' } });
    keep(stored, record('taken'));
    await purchase.checkAndResumePendingPurchase();
    const end = purchase.pollPurchaseStatus();
    // One request at once and one every two seconds make 60 polls before the time is up. The
    // result is marked as timed out, and the record stays so that the buyer can ask again.
    await vi.advanceTimersByTimeAsync(120_000);
    expect(await end).toMatchObject({ status: 'failed', timedOut: true });
    // Once when the purchase was taken up, then every two seconds.
    expect(bodies('status/t')).toHaveLength(61);
    expect(stored.size).toBe(1);
  });

  it('is asked about no more once its page has closed', async () => {
    const { purchase, stored, bodies } = setUp({ 'status/t': { status: 'pending' } });
    keep(stored, record('taken'));
    await purchase.checkAndResumePendingPurchase();
    void purchase.pollPurchaseStatus();
    await vi.advanceTimersByTimeAsync(0);
    void purchase.reset();
    await vi.advanceTimersByTimeAsync(10_000);
    // One request took the purchase up and one began the polling. Five more would have followed in
    // the ten seconds after the reset.
    expect(bodies('status/t')).toHaveLength(2);
    expect(purchase.purchaseStatus()).toBeNull();
  });

  it.each([
    ['refuses to store anything', true],
    ['has turned to a store that is empty', false],
  ])('is known to its tab when the browser %s', async (_, isRefused) => {
    const answers = { 'create-payment': { lookupToken: 't' }, 'status/t': { status: 'pending' } };
    const { purchase, storage, stored } = setUp(answers);
    if (isRefused) for (const call of Object.values(storage)) call.mockRejectedValue(new Error('no storage'));
    await purchase.loadConfig('family', 'qlvo');
    purchase.updateFormData({ accountDetails: { email: 'a@b.example', password: 'Secret1!' }, billingAddress: {} });
    await purchase.createPayment();
    await purchase.beginPaying();
    purchase.endPaying();
    // Empties the browser's store in both cases, so what is found next can only come from the
    // tab's own memory.
    stored.clear();
    expect(await purchase.checkAndResumePendingPurchase()).toEqual({ status: 'pending' });
  });

  it('is waited for as long as a checkout that tells nothing may be charging a card', async () => {
    const { purchase, given, stored } = setUp({ 'status/t': { status: 'pending' } });
    keep(stored, record('open'));
    const resumed = vi.fn();
    // An open payment that is pending would normally be passed over. Having been in such a
    // checkout changes that, even after leaving it, so the lookup stays unsettled until the
    // service gives a final status.
    purchase.noteInCheckout(true);
    purchase.noteInCheckout(false);
    void purchase.checkAndResumePendingPurchase().then(resumed);
    await vi.advanceTimersByTimeAsync(3000);
    expect(resumed).not.toHaveBeenCalled();
    given['status/t'] = { status: 'payment_complete' };
    await vi.advanceTimersByTimeAsync(2000);
    expect(resumed).toHaveBeenCalledExactlyOnceWith({ status: 'payment_complete' });
  });

  it('is found where an earlier release has kept it', async () => {
    const { purchase, stored } = setUp({ 'status/t': { status: 'payment_complete' } });
    // Has the bare key without a token, and neither progress nor changedAt. It must still be taken
    // up, and then be moved to a key that ends in its token, with the old entry gone.
    stored.set('seat_purchase_pending', { email: 'a@b.example', lookupToken: 't', createdAt: Date.now() });
    expect(await purchase.checkAndResumePendingPurchase()).toEqual({ status: 'payment_complete' });
    expect([...stored.keys()]).toEqual(['seat_purchase_pending:t']);
  });
});
