/*
 * Plays the payment provider: the tests fire the script element's events, put a fake builder on
 * the window and call the error handler there. Window and document outlive a test, so the script
 * and the builder are removed after each.
 */
import { TestBed } from '@angular/core/testing';
import { FastspringService, type FastSpringWindow } from './fastspring.service';
import { describeFailure } from './payment-failure';

const provider = window as FastSpringWindow;
const script = () => document.getElementById('fsc-api');
const order = {
  reference: 'Q-1',
  currency: 'USD',
  amount: 10,
  storefront: 'shop',
  accessKey: 'key',
  payload: { securePayload: 'payload', secureKey: 'secret' },
};

describe('the payment popup', () => {
  afterEach(() => {
    script()?.remove();
    delete provider.fastspring;
  });

  it('fetches its script again after a failure, and once for all who wait', async () => {
    const service = TestBed.inject(FastspringService);
    const failing = service.initiatePayment(order).catch(describeFailure);
    // The element is in the page already, because `initiatePayment` runs without a pause up to its
    // wait for the script.
    script()!.dispatchEvent(new Event('error'));
    expect(await failing).toMatchObject({
      code: 'SCRIPT_LOAD_ERROR',
      errorDetails: { key: 'subscriptionSummary.popup.scriptNotLoaded' },
    });
    expect(script()).toBeNull();

    const builder = { reset: vi.fn(), language: vi.fn(), secure: vi.fn(), checkout: vi.fn() };
    const loading = service.ensureLoaded(order);
    const element = script()!;
    const paying = service.initiatePayment(order);
    await Promise.resolve();
    // The builder must be there before the load event, since the service uses it as soon as
    // loading succeeds.
    provider.fastspring = { builder };
    element.dispatchEvent(new Event('load'));
    await Promise.all([loading, paying]);
    expect(script()).toBe(element);
    expect(builder.secure).toHaveBeenCalledExactlyOnceWith('payload', 'secret');
    expect(builder.checkout).toHaveBeenCalledOnce();
  });

  it("names the provider's errors", () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const codes: string[] = [];
    TestBed.inject(FastspringService)
      .onFastspringError()
      .subscribe(({ code }) => codes.push(code));
    // `4711` comes as a number and has no name, so it gets the prefix; `ODD` isn't numeric and
    // passes unchanged.
    for (const code of ['2000', 4711, 'ODD']) provider.handleFastSpringError!(code, 'No');
    expect(codes).toEqual(['PAYMENT_REJECTED', 'ERROR_4711', 'ODD']);
  });
});
