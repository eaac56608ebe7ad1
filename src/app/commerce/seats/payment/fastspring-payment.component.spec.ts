/*
 * Plays the part of the checkout script: the tests fire the script element's events and call the
 * global functions that the component puts on the window. A stub stands in for the purchase
 * service, and spies record what the component emits.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { FastspringPaymentComponent } from './fastspring-payment.component';

/**
 * The component's callbacks are reached by name on the window, and are undefined once it is
 * destroyed.
 */
const page = window as unknown as Record<string, ((...values: unknown[]) => void) | undefined>;

describe('the checkout inside the page', () => {
  // Looked up afresh at each call, since the element is gone after the component is destroyed.
  const script = () => document.getElementById('fsc-api');

  function open() {
    const paid = signal(false);
    // Reads the signal only when asked, so a test can let the payment arrive later through `paid`.
    const isUnpaid = async () => !paid();
    const purchase = { pricingLoading: signal(false), endPaying: vi.fn(), noteInCheckout: vi.fn(), isUnpaid, paid };
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: SeatPurchaseService, useValue: purchase }],
    });
    const fixture = TestBed.createComponent(FastspringPaymentComponent);
    const fastspringPayload = { storefront: 'shop', accessKey: 'key', securePayload: 'payload', secureKey: 'secret' };
    // Set before the first tick, so that the component has its order when it first renders.
    fixture.componentRef.setInput('context', { paymentResponse: { lookupToken: 't', fastspringPayload } });
    const told = { complete: vi.fn(), providerError: vi.fn() };
    fixture.componentInstance.complete.subscribe(told.complete);
    fixture.componentInstance.providerError.subscribe(told.providerError);
    TestBed.tick();
    return { fixture, purchase, ...told };
  }

  afterEach(() => {
    vi.useRealTimers();
    // A builder left on the window would give the last test the checkout that it needs to be
    // missing.
    delete page['fastspring'];
  });

  it('opens with its order, hears of the payment once, and takes its names away with it', async () => {
    const { fixture, purchase, complete, providerError } = open();
    const builder = { reset: vi.fn(), secure: vi.fn() };
    // Must be on the window before the load event is fired.
    Object.assign(window, { fastspring: { builder } });
    script()!.dispatchEvent(new Event('load'));
    await vi.waitFor(() => expect(builder.secure).toHaveBeenCalledExactlyOnceWith('payload', 'secret'));

    const frame = fixture.nativeElement
      .querySelector('#fsc-embedded-checkout-container')
      .appendChild(document.createElement('iframe'));
    // With the frame focused, the window's blur means that the buyer has gone into the checkout,
    // not to another window.
    frame.focus();
    window.dispatchEvent(new Event('blur'));
    expect(purchase.noteInCheckout).toHaveBeenLastCalledWith(true);
    window.dispatchEvent(new Event('focus'));
    expect(purchase.noteInCheckout).toHaveBeenLastCalledWith(false);

    // Closing without an order is no payment.
    page['fsPopupClosed_seatPurchase']!(null);
    // A declined card is shown in the component's own alert. It doesn't reach `providerError`,
    // whose single call further down is for the expired session.
    page['fsError_seatPurchase']!('2000', 'No');
    TestBed.tick();
    const alert = (fixture.nativeElement as HTMLElement).querySelector('[role=alert]');
    // No translations are loaded, so the key itself appears.
    expect(alert?.textContent).toBe('seatPurchase.steps.payment.errorPaymentDeclined');
    expect(complete).not.toHaveBeenCalled();
    page['fsWebhookReceived_seatPurchase']!({ id: 'Q-1' });
    // Both callbacks report the same order, yet the purchase may be ended only once.
    page['fsPopupClosed_seatPurchase']!({ id: 'Q-1' });
    expect(complete).toHaveBeenCalledOnce();
    expect(purchase.endPaying).toHaveBeenCalledExactlyOnceWith('paid', 'Q-1');
    // Codes come as text or as numbers: "2000" above, 1000 here.
    page['fsError_seatPurchase']!(1000, 'Too late');
    expect(providerError).toHaveBeenCalledExactlyOnceWith('seatPurchase.steps.payment.errorSessionExpired');

    fixture.destroy();
    expect([script(), page['fsError_seatPurchase'], page['fsPopupClosed_seatPurchase']]).toEqual([
      null,
      undefined,
      undefined,
    ]);
  });

  it('goes on when an error is all that has come of a charged card', async () => {
    const { purchase, complete } = open();
    page['fsError_seatPurchase']!('2000', 'No');
    await Promise.resolve();
    expect(complete).not.toHaveBeenCalled();
    // From now on `isUnpaid` answers false, so the next error leads to `complete` although no
    // callback has named an order.
    purchase.paid.set(true);
    page['fsError_seatPurchase']!('1', 'No connection');
    await vi.waitFor(() => expect(complete).toHaveBeenCalledOnce());
  });

  it('says so when the script fails or brings no checkout', async () => {
    // Comes before `open`, so that the component's timers are fake from the start.
    vi.useFakeTimers();
    const { fixture, providerError } = open();
    // The script has loaded, but nothing has put `fastspring` on the window.
    script()!.dispatchEvent(new Event('load'));
    // The checkout may come up to five seconds after its script.
    await vi.advanceTimersByTimeAsync(4999);
    expect(providerError).not.toHaveBeenCalled();
    // 4999 + 1 makes the full 5000 milliseconds.
    await vi.advanceTimersByTimeAsync(1);
    expect(providerError).toHaveBeenCalledExactlyOnceWith('seatPurchase.steps.payment.errorProcessorStart');
    // Starts a second attempt, which fails at the script itself and is reported as well.
    void fixture.componentInstance.initialize();
    script()!.dispatchEvent(new Event('error'));
    // Moves no time on, but lets pending promises settle.
    await vi.advanceTimersByTimeAsync(0);
    expect(providerError).toHaveBeenCalledTimes(2);
  });
});
