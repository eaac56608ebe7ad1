import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { StripePaymentComponent } from './stripe-payment.component';

describe('the card form', () => {
  const confirmPayment = vi.fn();
  const purchase = { pricingLoading: signal(false), beginPaying: vi.fn(), endPaying: vi.fn() };

  async function open() {
    let change!: (event: object) => void;
    const form = { on: (_: string, handler: typeof change) => (change = handler), mount: vi.fn(), destroy: vi.fn() };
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
    const complete = vi.fn();
    fixture.componentInstance.complete.subscribe(complete);
    TestBed.tick();
    document.querySelector('script[src$="card-provider.js"]')?.dispatchEvent(new Event('load'));
    await vi.waitFor(() => expect(form.mount).toHaveBeenCalled());
    change({ complete: true });
    TestBed.tick();
    const page = fixture.nativeElement as HTMLElement;
    const pay = () => {
      page.querySelector('button')!.click();
      TestBed.tick();
    };
    const alert = () => page.querySelector('[role=alert]')?.textContent.trim();
    return { fixture, pay, alert, complete };
  }

  it.each([
    ['a paid card', { paymentIntent: { status: 'succeeded' } }, true],
    ['money under way', { paymentIntent: { status: 'processing' } }, true],
    [
      'a card that had been charged when the answer was lost',
      { error: { message: 'Unexpected state', payment_intent: { status: 'succeeded' } } },
      true,
    ],
    ['a declined card', { error: { message: 'Your card was declined.' } }, false],
    ['a payment that waits for its buyer', { paymentIntent: { status: 'requires_action' } }, false],
  ])('tells of %s once', async (_, result, paid) => {
    const { fixture, pay, alert, complete } = await open();
    confirmPayment.mockReset().mockResolvedValue(result);
    purchase.endPaying.mockReset();
    pay();
    pay();
    await vi.waitFor(() => expect(purchase.endPaying).toHaveBeenCalledExactlyOnceWith(paid));
    await fixture.whenStable();
    expect(confirmPayment).toHaveBeenCalledOnce();
    expect(complete).toHaveBeenCalledTimes(paid ? 1 : 0);
    expect(alert()).toBe(paid ? undefined : (result as { error?: { message: string } }).error?.message);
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
    confirmPayment.mockReset().mockImplementationOnce(answer);
    purchase.endPaying.mockReset();
    pay();
    await vi.waitFor(() => expect(purchase.endPaying).toHaveBeenCalledExactlyOnceWith(undefined));
    TestBed.tick();
    expect(alert()).toBe(text);
    expect(complete).not.toHaveBeenCalled();
  });
});
