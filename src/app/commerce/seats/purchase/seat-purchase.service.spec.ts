import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { StorageService } from '#app/core/storage/storage.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import type { SeatPurchaseConfig } from './seat-purchase-records';
import { SeatPurchaseService } from './seat-purchase.service';

const country = (code: string, purchaseAllowed = true) => ({ code, name: code, currency: 'GBP', purchaseAllowed });
const config = {
  ...{ orgType: 'family', service: 'qlvo', product: { id: 1, minSeats: 3, maxSeats: 50 }, defaultCountryCode: 'GB' },
  countries: [country('AQ', false), country('GB'), country('FR'), country('XX')],
} as SeatPurchaseConfig;
const record = {
  eligible: true,
  orgType: 'family',
  countryCode: 'FR',
  seatCount: 5,
  billingAddress: { town: 'Lille' },
};

/** Answers by the end of the path; what isn't here is refused. */
type Answers = Record<string, unknown>;

function setUp(answers: Answers) {
  const given: Answers = {
    'config/family/qlvo': config,
    pricing: (body: { seatCount: number }) => ({ seatCount: body.seatCount, total: body.seatCount, currency: 'GBP' }),
    'renewal-eligibility/201/qlvo': record,
    ...answers,
  };
  const ask = vi.fn(async (path: string, body?: unknown) => {
    const answer = given[path.replace('seat-purchase/', '')];
    if (answer === undefined) throw new HttpErrorResponse({ status: 503 });
    return typeof answer === 'function' ? answer(body) : answer;
  });
  const stored = new Map<string, unknown>();
  const storage = {
    getJson: vi.fn(async (key: string) => stored.get(key) ?? null),
    storeJson: vi.fn(async (key: string, value: unknown) => void stored.set(key, value)),
    storeJsonAtOnce: vi.fn(async (key: string, value: unknown) => void stored.set(key, value)),
    removeItem: vi.fn(async (key: string) => void stored.delete(key)),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: NestService, useValue: { get: ask, post: ask, sanitizeUrlSegment: encodeURIComponent } },
      { provide: StorageService, useValue: storage },
      { provide: LanguageService, useValue: { getLocaleTag: () => 'en-GB' } },
    ],
  });
  const bodies = (end: string) => ask.mock.calls.filter(([path]) => path.endsWith(end)).map(([, body]) => body);
  return { purchase: TestBed.inject(SeatPurchaseService), given, storage, stored, bodies };
}

describe('a seat purchase', () => {
  it('shows the price of the latest choice, whichever answer comes last', async () => {
    const answers: ((pricing: unknown) => void)[] = [];
    const { purchase, given } = setUp({});
    await purchase.loadConfig('family', 'qlvo');
    given['pricing'] = () => new Promise((resolve) => answers.push(resolve));
    const prices = [4, 5].map((seatCount) => {
      purchase.updateFormData({ seatCount });
      return purchase.calculatePricing();
    });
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
    void purchase.loadConfig('family', 'qlvo').finally(ended);
    await purchase.reset();
    answer(config);
    await new Promise((resolve) => setTimeout(resolve));
    expect(purchase.config()).toBeNull();
    expect(purchase.configLoading()).toBe(false);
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
    expect(await purchase.loadRenewalConfig(201, 301, 'qlvo')).toBe(eligibility);
    expect(purchase.configError()).toBe(error);
    expect(bodies('config/family/qlvo')).toHaveLength(0);
  });

  it.each(['AQ', 'ZZ'])('sells nothing to an organisation in %s', async (countryCode) => {
    const { purchase } = setUp({ 'renewal-eligibility/201/qlvo': { ...record, countryCode } });
    await expect(purchase.loadAddProductConfig(201, 301, 'qlvo')).rejects.toThrow('unavailable');
    expect(purchase.configError()).toContain('unavailable');
  });

  it.each([
    [10, 40],
    [49, 1],
    [60, 1],
  ])('adds seats to %i: one at first, %i at most', async (currentSeatCount, maxSeats) => {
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
    storage.storeJson.mockRejectedValue(new Error('no storage'));
    await expect(purchase.createPayment()).rejects.toThrow('Missing required data');
    await purchase.loadConfig('family', 'qlvo');
    purchase.updateFormData({ accountDetails: { email: 'a@b.example' }, billingAddress: {}, discountCode: undefined });
    delete given['pricing'];
    await expect(purchase.calculatePricing()).rejects.toBeInstanceOf(HttpErrorResponse);
    await purchase.createPayment();
    const [order] = bodies('create-payment');
    expect(order).toMatchObject({ expectedTotal: 6, discountCode: 'SAVE10', intent: 'signup', language: 'en-GB' });
    expect(order).not.toHaveProperty('testMode');
    expect(purchase.paymentResponse()).toEqual({ lookupToken: 't' });
  });
});

describe('a purchase whose payment has begun', () => {
  const begun = (email: string) => ({ email, lookupToken: 't', createdAt: Date.now(), payment: 'taken' });
  const key = 'seat_purchase_pending';

  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('is asked about until that is final, whatever requests fail', async () => {
    const { purchase, given, stored } = setUp({ 'status/t': { status: 'pending' } });
    stored.set(key, begun('a@b.example'));
    await purchase.checkAndResumePendingPurchase();
    const seen: string[] = [];
    const end = purchase.pollPurchaseStatus(({ status }) => seen.push(status));
    await vi.advanceTimersByTimeAsync(0);
    delete given['status/t'];
    await vi.advanceTimersByTimeAsync(2000);
    given['status/t'] = { status: 'ready' };
    await vi.advanceTimersByTimeAsync(2000);
    expect(await end).toEqual({ status: 'ready' });
    expect(seen).toEqual(['pending', 'ready']);
    expect(stored.has(key)).toBe(false);
  });

  it('can be asked about again after two minutes without an end', async () => {
    const { purchase, stored, bodies } = setUp({ 'status/t': { status: 'pending' } });
    stored.set(key, begun('a@b.example'));
    await purchase.checkAndResumePendingPurchase();
    const end = purchase.pollPurchaseStatus();
    await vi.advanceTimersByTimeAsync(120_000);
    expect(await end).toMatchObject({ status: 'failed', timedOut: true });
    expect(bodies('status/t')).toHaveLength(61);
    expect(stored.has(key)).toBe(true);
  });

  it('is asked about no more once its page has closed', async () => {
    const { purchase, stored, bodies } = setUp({ 'status/t': { status: 'pending' } });
    stored.set(key, begun('a@b.example'));
    await purchase.checkAndResumePendingPurchase();
    void purchase.pollPurchaseStatus();
    await vi.advanceTimersByTimeAsync(0);
    void purchase.reset();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(bodies('status/t')).toHaveLength(2);
    expect(purchase.purchaseStatus()).toBeNull();
  });

  it.each([
    ['before paying', () => undefined, null],
    ['while a card is confirmed', (purchase: SeatPurchaseService) => purchase.beginPaying(), false],
    ['after a declined card', (purchase: SeatPurchaseService) => purchase.endPaying(false), null],
    ['after the provider has taken the money', (purchase: SeatPurchaseService) => purchase.endPaying(true), true],
  ])('is found again by whoever had left %s, unless nothing was paid', async (_, pay, paid) => {
    const { purchase } = setUp({ 'create-payment': { lookupToken: 't' }, 'status/t': { status: 'pending' } });
    await purchase.loadConfig('family', 'qlvo');
    purchase.updateFormData({ accountDetails: { email: 'a@b.example' }, billingAddress: {} });
    // An earlier purchase on the same page.
    purchase.devSimulateStatus('ready');
    await purchase.createPayment();
    pay(purchase);
    await purchase.reset();
    const resumed = await purchase.checkAndResumePendingPurchase();
    expect(resumed && purchase.paid()).toBe(paid);
  });

  it('is known as long as the client runs where the browser keeps nothing', async () => {
    const { purchase, storage } = setUp({ 'create-payment': { lookupToken: 't' }, 'status/t': { status: 'pending' } });
    for (const call of Object.values(storage)) call.mockRejectedValue(new Error('no storage'));
    await purchase.loadConfig('family', 'qlvo');
    purchase.updateFormData({ accountDetails: { email: 'a@b.example' }, billingAddress: {} });
    await purchase.createPayment();
    purchase.beginPaying();
    purchase.endPaying();
    expect(await purchase.checkAndResumePendingPurchase()).toEqual({ status: 'pending' });
    await purchase.clearForPaymentRetry();
    expect(await purchase.checkAndResumePendingPurchase()).toBeNull();
  });

  it.each([
    ['signup', 'a@b.example', true],
    ['signup', 'renewal-201', false],
    ['renewal', 'renewal-201', true],
    ['renewal', 'renewal-202', false],
    ['add-seats', 'seat-addition-201', true],
    ['add-seats', 'a@b.example', false],
  ] as const)('%s takes up "%s": %s', async (intent, email, isOwn) => {
    const { purchase, stored } = setUp({ 'status/t': { status: 'payment_complete' } });
    stored.set(key, begun(email));
    purchase.setIntent(intent);
    purchase.setExistingOrgContext(201, 301);
    const resumed = await purchase.checkAndResumePendingPurchase();
    expect(resumed?.status).toBe(isOwn ? 'payment_complete' : undefined);
    expect(stored.has(key)).toBe(true);
  });

  it.each([
    ['is forgotten when it has failed', { status: 'failed' }, false],
    ['is forgotten when nobody knows it', () => Promise.reject(new HttpErrorResponse({ status: 404 })), false],
    ['stays when the request fails', undefined, true],
  ])('%s', async (_, answer, stays) => {
    const { purchase, stored } = setUp({ 'status/t': answer });
    stored.set(key, begun('a@b.example'));
    expect(!!(await purchase.checkAndResumePendingPurchase())).toBe(stays);
    expect(stored.has(key)).toBe(stays);
  });

  it.each([
    ['the bank has led back after an hour', { status: 'pending' }, 'taken', 'pending'],
    ['it failed after the payment', { status: 'failed', errorMessage: 'Stuck' }, 'taken', 'failed'],
    ['the bank said no', { status: 'pending' }, 'open', undefined],
    ['the money came all the same', { status: 'payment_complete' }, 'open', 'payment_complete'],
  ] as const)('is asked about when %s', async (_, answer, told, status) => {
    const { purchase, stored } = setUp({ 'status/t': answer });
    stored.set(key, { email: 'a@b.example', lookupToken: 't', createdAt: Date.now() });
    vi.advanceTimersByTime(3_600_000);
    expect((await purchase.checkAndResumePendingPurchase(told))?.status).toBe(status);
    // Also after a reload.
    expect((await purchase.checkAndResumePendingPurchase())?.status).toBe(status === 'failed' ? undefined : status);
  });

  it('is waited for as long as a checkout that tells nothing may be charging a card', async () => {
    const { purchase, given, stored } = setUp({ 'status/t': { status: 'pending' } });
    stored.set(key, { ...begun('a@b.example'), payment: 'open' });
    const resumed = vi.fn();
    purchase.noteInCheckout(true);
    purchase.noteInCheckout(false);
    void purchase.checkAndResumePendingPurchase().then(resumed);
    await vi.advanceTimersByTimeAsync(3000);
    expect(resumed).not.toHaveBeenCalled();
    given['status/t'] = { status: 'payment_complete' };
    await vi.advanceTimersByTimeAsync(2000);
    expect(resumed).toHaveBeenCalledExactlyOnceWith({ status: 'payment_complete' });

    given['status/t'] = { status: 'pending' };
    void purchase.checkAndResumePendingPurchase().then(resumed);
    await vi.advanceTimersByTimeAsync(6000);
    expect(resumed).toHaveBeenLastCalledWith(null);
  });

  it('is too old after half an hour', async () => {
    const { purchase, stored } = setUp({});
    stored.set(key, begun('a@b.example'));
    await vi.advanceTimersByTimeAsync(1_800_000);
    expect(await purchase.getStoredPendingPurchase()).not.toBeNull();
    await vi.advanceTimersByTimeAsync(1);
    expect(await purchase.getStoredPendingPurchase()).toBeNull();
    expect(stored.has(key)).toBe(false);
  });
});
