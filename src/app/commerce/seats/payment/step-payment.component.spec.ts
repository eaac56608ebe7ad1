/*
 * Runs the payment step against a faked purchase service and a bare card form, so that no provider
 * is loaded. Each test opens the step through one helper, replaces the service calls it cares
 * about and ticks change detection until the awaited calls show their effect. Held-back promises
 * and changed signals let a test decide in which order prices and sessions arrive.
 */
import { Component, input, output, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { PaymentResponse, SeatPricing } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import type { PaymentProviderContext } from './payment-provider-context';
import { StepPaymentComponent } from './step-payment.component';
import { StripePaymentComponent } from './stripe-payment.component';

/**
 * Takes the place of the real card form under the same selector and prints the session's token, so
 * a test can read from the page which session the step has passed on.
 */
@Component({ selector: 'qlv-stripe-payment', template: '{{ context().paymentResponse.lookupToken }}' })
class CardFormComponent {
  readonly context = input.required<PaymentProviderContext>();
  readonly complete = output<void>();
  readonly providerError = output<string>();
}

const session = (lookupToken: string): PaymentResponse => ({ provider: 'stripe', lookupToken });

describe('the payment step', () => {
  // Builds the step with a service that has a price, no payment so far and a session at hand; the
  // changes are spread last and so replace these defaults.
  function open(changes: Partial<Record<keyof SeatPurchaseService, unknown>> = {}) {
    const pricing = signal({ total: 9, currency: 'GBP' } as SeatPricing);
    const purchase = {
      pricing,
      formData: signal({ seatCount: 3 }),
      intent: signal('renewal'),
      paying: signal(false),
      formatCurrency: String,
      isPaidAlready: vi.fn().mockResolvedValue(false),
      isPaidElsewhere: vi.fn().mockResolvedValue(false),
      calculatePricing: vi.fn().mockResolvedValue(undefined),
      createRenewalPayment: vi.fn().mockResolvedValue(session('first')),
      ...changes,
    };
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: SeatPurchaseService, useValue: purchase }],
    });
    TestBed.overrideComponent(StepPaymentComponent, {
      remove: { imports: [StripePaymentComponent] },
      add: { imports: [CardFormComponent] },
    });
    const fixture = TestBed.createComponent(StepPaymentComponent);
    const complete = vi.fn();
    fixture.componentInstance.complete.subscribe(complete);
    const page = fixture.nativeElement as HTMLElement;
    const form = () => page.querySelector('qlv-stripe-payment')?.textContent;
    return { fixture, page, purchase, pricing, complete, form };
  }

  it('asks for a new session when the total changes, and drops the answer for the old one', async () => {
    const answers: ((response: PaymentResponse) => void)[] = [];
    const createRenewalPayment = vi.fn(() => new Promise<PaymentResponse>((resolve) => answers.push(resolve)));
    const { fixture, page, pricing, form } = open({ createRenewalPayment });
    // Ticks on every try, so that signals set after an awaited call reach the page before the text
    // is compared.
    const shows = (text: string | undefined) =>
      vi.waitFor(() => {
        TestBed.tick();
        expect(form()).toBe(text);
      });
    await vi.waitFor(() => {
      TestBed.tick();
      expect(answers).toHaveLength(1);
    });
    page.querySelector<HTMLInputElement>('input[type=checkbox]')!.click();

    // The total goes from 9 to 8 while the first request is still open, so a second attempt starts
    // and the first is out of date.
    pricing.update((price) => ({ ...price, total: 8 }));
    await vi.waitFor(() => {
      TestBed.tick();
      expect(answers).toHaveLength(2);
    });
    answers[0](session('nine pounds'));
    await fixture.whenStable();
    await shows(undefined);
    answers[1](session('eight pounds'));
    await shows('eight pounds');
    // The session for 8 is dropped as soon as the total is 7; the third request stays unanswered,
    // so no form comes back.
    pricing.update((price) => ({ ...price, total: 7 }));
    await shows(undefined);
  });

  it('asks nobody for money who may have paid already', async () => {
    const { complete, purchase } = open({ isPaidAlready: vi.fn().mockResolvedValue(true) });
    await vi.waitFor(() => {
      TestBed.tick();
      expect(complete).toHaveBeenCalledOnce();
    });
    expect(purchase.createRenewalPayment).not.toHaveBeenCalled();
  });

  it('asks again when its tab comes back into sight: a checkout may be open there', async () => {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
    const { complete } = open({ isPaidElsewhere: vi.fn().mockResolvedValue(true) });
    TestBed.tick();
    // The event is sent again on each try because the step ignores it while its first session is
    // loading; more than one event may then emit, hence no exact count.
    await vi.waitFor(() => {
      document.dispatchEvent(new Event('visibilitychange'));
      expect(complete).toHaveBeenCalled();
    });
  });

  it('asks for the price again before another try', async () => {
    // The first request fails and the second brings a session, while the price stays at 9, so only
    // the retry itself can cause the second request.
    const createRenewalPayment = vi.fn().mockRejectedValueOnce({ status: 409 }).mockResolvedValue(session('second'));
    const calculatePricing = vi.fn().mockResolvedValue(undefined);
    const { page, form } = open({ createRenewalPayment, calculatePricing });
    TestBed.tick();
    page.querySelector<HTMLInputElement>('input[type=checkbox]')!.click();
    await vi.waitFor(() => {
      TestBed.tick();
      page.querySelector<HTMLElement>('[role=alert] button')!.click();
    });
    await vi.waitFor(() => {
      TestBed.tick();
      expect(form()).toBe('second');
    });
    // Vitest numbers calls across all mocks, so the two numbers can be compared; index 1 is the
    // request after the retry.
    const [asked] = calculatePricing.mock.invocationCallOrder;
    expect(asked).toBeLessThan(createRenewalPayment.mock.invocationCallOrder[1]);
  });
});
