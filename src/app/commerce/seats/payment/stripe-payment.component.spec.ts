/*
 * Checks what the card form tells the purchase service and its parent for the different ways a
 * payment can end. A fake library records the handlers that the form registers, so that the tests
 * can play the provider's events themselves, and a mocked confirmation decides what follows a
 * press of the pay button. The mocks are shared by the tests, so those whose calls are counted are
 * reset before each one.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { StripePaymentComponent } from './stripe-payment.component';

describe('the card form', () => {
  const confirmPayment = vi.fn();
  const purchase = {
    pricingLoading: signal(false),
    beginPaying: vi.fn(),
    endPaying: vi.fn(),
    isUnpaid: vi.fn(),
  };

  beforeEach(() => {
    confirmPayment.mockReset();
    // By default a payment may begin; a test that wants it refused overrides this after opening
    // the form.
    purchase.beginPaying.mockReset().mockResolvedValue(true);
    purchase.endPaying.mockReset();
  });

  // Brings the form to the point where it can be paid: the library is there, and the fields are
  // mounted and reported as complete.
  async function open() {
    const told: Record<string, (event: object) => void> = {};
    const on = (event: string, handler: (event: object) => void) => (told[event] = handler);
    const form = { on, mount: vi.fn(), destroy: vi.fn() };
    window.Stripe = vi.fn(() => ({ elements: () => ({ create: () => form }), confirmPayment })) as never;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SeatPurchaseService, useValue: purchase },
        { provide: LanguageService, useValue: { getStripeLocale: () => 'en' } },
      ],
    });
    const fixture = TestBed.createComponent(StripePaymentComponent);
    fixture.componentRef.setInput('context', {
      paymentResponse: { lookupToken: 't', stripeClientSecret: 'pi_1_secret_2', stripePublishableKey: 'pk' },
      formattedTotal: '£9.00',
      countryCode: 'GB',
      billingAddress: {},
    });
    const [complete, failed] = [vi.fn(), vi.fn()];
    fixture.componentInstance.complete.subscribe(complete);
    fixture.componentInstance.providerError.subscribe(failed);
    TestBed.tick();
    // Plays the script's load event, since no real library is to answer here; if the page holds no
    // such element, nothing happens.
    document.querySelector('script[src$="card-provider.js"]')?.dispatchEvent(new Event('load'));
    await vi.waitFor(() => expect(form.mount).toHaveBeenCalled());
    // The pay button stays disabled until the fields report that they are complete.
    told['change']({ complete: true });
    TestBed.tick();
    const page = fixture.nativeElement as HTMLElement;
    const pay = () => {
      page.querySelector('button')!.click();
      TestBed.tick();
    };
    const alert = () => page.querySelector('[role=alert]')?.textContent.trim();
    return { fixture, pay, alert, complete, failed, told };
  }

  it("says so when the provider's fields don't come", async () => {
    const { failed, told } = await open();
    told['loaderror']({});
    expect(failed).toHaveBeenCalledOnce();
  });

  it.each([
    ['a paid card', { paymentIntent: { status: 'succeeded' } }, 'paid'],
    ['money under way', { paymentIntent: { status: 'processing' } }, 'underway'],
    [
      'a card that had been charged when the answer was lost',
      { error: { message: 'Unexpected state', payment_intent: { status: 'succeeded' } } },
      'paid',
    ],
    ['a declined card', { error: { message: 'Your card was declined.' } }, 'declined'],
    ['a payment that waits for its buyer', { paymentIntent: { status: 'requires_action' } }, 'declined'],
  ])('tells of %s once', async (_, result, answer) => {
    const { fixture, pay, alert, complete } = await open();
    confirmPayment.mockResolvedValue(result);
    pay();
    // The second click comes while the first payment is processing and must not charge again.
    pay();
    await vi.waitFor(() => expect(purchase.endPaying).toHaveBeenCalledExactlyOnceWith(answer));
    await fixture.whenStable();
    expect(confirmPayment).toHaveBeenCalledOnce();
    const isPaid = answer !== 'declined';
    expect(complete).toHaveBeenCalledTimes(isPaid ? 1 : 0);
    // A card that waits for its buyer also counts as declined but brings no error, so its alert is
    // undefined, unlike that of a refused card.
    expect(alert()).toBe(isPaid ? undefined : (result as { error?: { message: string } }).error?.message);
  });

  it.each([
    ['a thrown error', () => Promise.reject(new Error('offline')), 'seatPurchase.steps.payment.errorPaymentFailed'],
    [
      "the provider's own",
      () => Promise.resolve({ error: { type: 'api_connection_error', message: 'Not reached' } }),
      'Not reached',
    ],
  ])('leaves open whether money was taken when the answer is lost, by %s', async (_, answer, text) => {
    const { pay, alert, complete } = await open();
    confirmPayment.mockImplementationOnce(answer);
    pay();
    await vi.waitFor(() => expect(purchase.endPaying).toHaveBeenCalledOnce());
    // Looks at the argument and not at the form of the call: the thrown error ends the payment
    // without an argument, the provider's error with an explicit undefined.
    expect(purchase.endPaying.mock.lastCall?.[0]).toBeUndefined();
    TestBed.tick();
    expect(alert()).toBe(text);
    expect(complete).not.toHaveBeenCalled();
  });

  it('charges nothing while another payment may bring the money', async () => {
    const { pay, complete } = await open();
    // A refused start counts as paid, so the form reports completion without asking the provider
    // for a charge.
    purchase.beginPaying.mockResolvedValue(false);
    pay();
    await vi.waitFor(() => expect(complete).toHaveBeenCalledOnce());
    expect(confirmPayment).not.toHaveBeenCalled();
  });

  it.each([
    [true, 'seatPurchase.lastPayment.unpaid'],
    [false, undefined],
  ])("is there again after the browser's Back from the bank, unpaid: %s", async (isUnpaid, text) => {
    const { pay, alert, complete } = await open();
    // This confirmation never settles, so the pageshow event below has to end the wait.
    confirmPayment.mockReturnValue(new Promise(() => undefined));
    purchase.isUnpaid.mockResolvedValue(isUnpaid);
    pay();
    await vi.waitFor(() => expect(confirmPayment).toHaveBeenCalledOnce());
    window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    // No answer is passed on, because none came; whether the order is unpaid then decides between
    // the text and completion.
    await vi.waitFor(() => expect(purchase.endPaying).toHaveBeenCalledExactlyOnceWith());
    await vi.waitFor(() => {
      TestBed.tick();
      expect(alert()).toBe(text);
      expect(complete).toHaveBeenCalledTimes(isUnpaid ? 0 : 1);
    });
  });
});
