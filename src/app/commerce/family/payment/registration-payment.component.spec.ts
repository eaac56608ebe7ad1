/*
 * Drives the card step through its buttons and fields, with the service and the card provider
 * mocked, and checks what is charged, what the form holds afterwards and when the step says it is
 * done. A payment takes two calls: setupStripe opens it for an amount, then confirmCardPayment
 * answers as the test has arranged. The mocks are shared by all tests and reset before each, while
 * the form and the component are built anew.
 */
import { inputBinding, outputBinding, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { StripeCardElementChangeEvent } from '@stripe/stripe-js';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { type PricedPlan, pricePlan, type PurchaseControls, withSeats } from '#app/commerce/family/plan/family-plan';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { elements, press, typeInto, until } from '#testing/signed-in-screen';
import { RegistrationPaymentComponent } from './registration-payment.component';

describe('the card step', () => {
  const pounds = { best_currency: 'GBP', exchange_rate: 1, currency_precision: 2 };
  // Three seats at 10 make a total of 30, which reaches setupStripe as 3000 because the component
  // counts in the currency's smallest unit.
  const plan = withSeats(
    pricePlan({ id: 101, name: 'Family', fee_student: 10 }, { vat: 0, currency: 'GBP' }, pounds),
    3,
  );
  const api = { key: vi.fn(), setupStripe: vi.fn(), discountCode: vi.fn(), isSessionOver: vi.fn() };
  const confirmCardPayment = vi.fn();
  const done = vi.fn();
  const seatCount = signal(3);
  let form: FormGroup<PurchaseControls>;
  let fixture: ComponentFixture<RegistrationPaymentComponent>;

  // Amounts of the payments opened so far. A retry at an unchanged amount adds none, as the
  // component keeps its open payment.
  const asked = () => api.setupStripe.mock.calls.map(([{ amount }]) => amount as number);
  // No translations are loaded, so buttons and messages show their keys.
  const pay = () => press('button', 'registrationPayment.pay');
  const unlocked = () => until(() => expect(fixture.componentInstance.locked()).toBe(false));
  const applyCode = async (reply: object) => {
    await unlocked();
    api.discountCode.mockResolvedValue(reply);
    typeInto('input[name=discountCode]', 'SAVE');
    await press('button', 'applyDiscount');
  };

  beforeEach(async () => {
    // A reset drops the answers as well as the calls, so the defaults follow it. Until a test sets
    // isSessionOver it gives undefined, which counts as a session that still runs.
    [...Object.values(api), confirmCardPayment, done].forEach((mock) => mock.mockReset());
    vi.spyOn(console, 'warn').mockReturnValue();
    api.key.mockResolvedValue('pk');
    // The secret names its amount, so a test can tell which payment was confirmed.
    api.setupStripe.mockImplementation(async ({ amount }) => ({ clientSecret: `for ${amount}` }));
    // the provider's library is in the page already
    const script = Object.assign(document.createElement('script'), { type: 'text/plain' });
    // A browser neither fetches nor runs a script of type text/plain, so only the tag is there;
    // the Stripe function is put on window below.
    script.setAttribute('src', environment.paymentLibraryUrl!);
    document.head.append(script);
    // Every listener is called as soon as it is added: the card is complete at once, and the timer
    // for late fields is cleared.
    const card = {
      on: (_: string, listener: (event: StripeCardElementChangeEvent) => void) =>
        listener({ complete: true } as StripeCardElementChangeEvent),
      mount: vi.fn(),
      destroy: vi.fn(),
    };
    Object.assign(window, { Stripe: () => ({ elements: () => ({ create: () => card }), confirmCardPayment }) });

    form = new FormGroup<PurchaseControls>({
      Purchase: new FormGroup({ plan: new FormControl<PricedPlan | null>(plan), upgrades: new FormControl(null) }),
    });
    TestBed.configureTestingModule({
      imports: [MatIconTestingModule],
      providers: [
        provideTranslateService(),
        { provide: FamilySubscriptionApi, useValue: api },
        { provide: IconService, useValue: {} },
        { provide: LanguageService, useValue: { getStripeLocale: () => 'auto' } },
      ],
    });
    // The seat count is bound as a signal so that a test can change it later.
    fixture = TestBed.createComponent(RegistrationPaymentComponent, {
      bindings: [
        inputBinding('form', () => form),
        inputBinding('seatCount', seatCount),
        inputBinding('endpointAfterPayment', () => 'https://legacy/subscribe'),
        outputBinding('done', done),
      ],
    });
  });
  afterEach(() => document.head.querySelector(`script[src="${environment.paymentLibraryUrl}"]`)?.remove());

  it('charges what the button says after a declined card, a discount and other seats', async () => {
    const declined = { error: { type: 'card_error', message: 'Declined' } };
    confirmCardPayment.mockResolvedValue(declined);
    await pay();
    await until(() => expect(elements('[role=alert]')[0].textContent).toBe('Declined'));
    await pay();
    await until(() => expect(confirmCardPayment).toHaveBeenCalledTimes(2));
    // The second press used the payment opened by the first, hence one amount for two attempts.
    expect(asked()).toEqual([3000]);

    // Ten per cent of 30 is 3, which leaves 27, and the new amount needs a new payment.
    await applyCode({ id: 7, percent: 10 });
    await pay();
    await until(() => expect(confirmCardPayment).toHaveBeenLastCalledWith('for 2700', expect.anything()));
    await unlocked();
    // The discount is written into the form before the card is charged, so it is there although
    // the card was declined.
    expect(form.value.Discount).toMatchObject({ amount: 3, code: 7 });

    form.controls.Purchase.controls.plan.setValue(withSeats(plan, 4));
    // The new plan alone would keep the discount, as the price of one seat is still 10, and 37
    // would be charged. The changed seat count is what takes it away.
    seatCount.set(4);
    confirmCardPayment.mockResolvedValue({ paymentIntent: { id: 'pi_1' } });
    await pay();
    await until(() => expect(done).toHaveBeenCalledOnce());
    expect(asked()).toEqual([3000, 2700, 4000]);
    expect(form.value).toMatchObject({
      StripeTokenV2: 'pi_1',
      Discount: { amount: 0, code: '' },
      Purchase: { plan: { tuteeCount: 4, discountedTotal: '40.00', discountcode: undefined } },
    });
  });

  it('has the browser ask before the page goes only while the card is charged', async () => {
    // Gives false when a listener has called preventDefault, which works only on a cancelable
    // event.
    const mayGo = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
    await unlocked();
    expect(mayGo()).toBe(true);
    let answer!: (reply: object) => void;
    // The charge stays open until the test calls answer, so the page can be tried in the middle of
    // it.
    confirmCardPayment.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    await pay();
    await until(() => expect(confirmCardPayment).toHaveBeenCalled());
    expect(mayGo()).toBe(false);
    answer({ paymentIntent: { id: 'pi_1' } });
    await until(() => expect(done).toHaveBeenCalledOnce());
    // The listener is removed before done is emitted, so no further wait is needed.
    expect(mayGo()).toBe(true);
  });

  it('charges nobody whose session is over', async () => {
    // The component asks about the session only for somebody who is logged in.
    TestBed.inject(AppStore).isLoggedIn = true;
    api.isSessionOver.mockResolvedValueOnce(true);
    await pay();
    // Lets the first attempt end, so that the empty lists below don't just mean that it is still
    // running.
    await unlocked();
    expect([asked(), done.mock.calls]).toEqual([[], []]);
    confirmCardPayment.mockResolvedValue({ paymentIntent: { id: 'pi_1' } });
    await pay();
    await until(() => expect(done).toHaveBeenCalledOnce());
  });

  it('charges once when the answer to a payment is lost', async () => {
    confirmCardPayment.mockResolvedValueOnce({ error: { type: 'api_connection_error', message: 'No connection' } });
    await pay();
    await until(() => expect(elements('[role=alert]')[0].textContent).toBe('No connection'));
    // After a lost answer the card may have been charged, so the price has to stay as it is.
    expect(fixture.componentInstance.locked()).toBe(true);
    const payment_intent = { id: 'pi_1', status: 'succeeded' };
    // The provider refuses to charge the same payment twice, but its error holds the payment that
    // succeeded. The component takes that as paid and puts its id into the form.
    confirmCardPayment.mockResolvedValueOnce({ error: { type: 'invalid_request_error', payment_intent } });
    await pay();
    await until(() => expect(done).toHaveBeenCalledOnce());
    expect([asked(), form.value.StripeTokenV2]).toEqual([[3000], 'pi_1']);
  });

  it('forgets a code that was cleared while it was being checked', async () => {
    await unlocked();
    let answer!: (reply: object) => void;
    api.discountCode.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    typeInto('input[name=discountCode]', 'SAVE');
    await press('button', 'applyDiscount');
    elements('[aria-label="registrationPayment.clear"]')[0].click();
    // The reply comes when the field is empty and no longer matches SAVE, so it is dropped and the
    // full 3000 is asked for.
    answer({ id: 7, percent: 10 });
    await pay();
    await until(() => expect(asked()).toEqual([3000]));
  });

  it('needs no card for what costs nothing', async () => {
    // The 50 is capped at the total of 30. Nothing is left to charge, so no payment is opened and
    // the form gets no card token.
    await applyCode({ id: 8, amount: 50 });
    await press('button', 'registrationPayment.submit');
    await until(() => expect(done).toHaveBeenCalledOnce());
    expect([asked(), form.value.StripeTokenV2, form.value.Discount?.amount]).toEqual([[], undefined, 30]);
  });

  it.each([
    [{ errorCode: 'expired' }, 'GBP', 'registrationPayment.codeExpired'],
    [{ amount: 5 }, 'EUR', 'registrationPayment.codeCurrency'],
    [{ percent: 0, amount: 0 }, 'GBP', 'registrationPayment.codeInvalid'],
  ])('answers the code %j in %s with %s', async (reply, currency, text) => {
    // The currency is set before the code is applied, since a fixed sum off is accepted only for a
    // plan in GBP.
    form.controls.Purchase.controls.plan.setValue({ ...plan, currency });
    await applyCode(reply);
    await until(() => expect(elements('[role=alert]')[0].textContent).toBe(text));
  });
});
