/*
 * Drives the confirmation step together with its own login flow and animation timing, against a
 * stubbed purchase service, sign-in and host page. `open` builds the page from a queue of service
 * answers, and fake timers carry it through the two seconds before the success screen. The tests
 * then press the button and look at which collaborator was called, and with what.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Auth3Service } from '#app/core/session/auth3.service';
import { AppStore } from '#app/core/state/app.store';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import type { PurchaseStatusResponse } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { INTENT_CONFIG, type PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import { StepConfirmationComponent } from './step-confirmation.component';

describe('the last step of a seat purchase', () => {
  const auth = { reAuthenticate: vi.fn(), loginWithMagicLink: vi.fn() };
  // `isFramed` alone does not hand the sign-in to the host page: `handleCta` also asks for
  // `embedded`, which `open` leaves false unless told otherwise.
  const host = { notifyComplete: vi.fn(), isFramed: true };

  beforeEach(() => {
    vi.useFakeTimers();
    // A failed sign-in is logged on purpose, which would clutter the test output.
    vi.spyOn(console, 'error').mockReturnValue();
    // The mocks are shared between tests, so calls and queued results of the previous test have to
    // go. Afterwards each one succeeds unless a test says otherwise.
    for (const call of [...Object.values(auth), host.notifyComplete]) call.mockReset().mockResolvedValue(undefined);
  });
  afterEach(() => void vi.useRealTimers());

  function open(
    answers: PurchaseStatusResponse[],
    { isUnpaid = false, paid = false, intent = 'signup' as PurchaseIntent, embedded = false } = {},
  ) {
    const purchaseStatus = signal<PurchaseStatusResponse | null>(null);
    const purchase = {
      purchaseStatus,
      formData: signal({ seatCount: 3, email: 'nell@quay.example' }),
      intent: signal(intent),
      intentConfig: signal(INTENT_CONFIG[intent]),
      embedded: signal(embedded),
      paid: signal(paid),
      paidBefore: signal(false),
      payment: signal({ reference: 'pi_1', createdAt: 1 }),
      isUnpaid: vi.fn().mockResolvedValue(isUnpaid),
      devSkipMode: signal(false),
      orgType: signal('tutor'),
      serviceType: signal(null),
      pollPurchaseStatus: vi.fn(async (onStatus: (status: PurchaseStatusResponse) => void) => {
        // Each poll takes one answer, so `answers` needs an entry for every poll that a test
        // expects, including the one that a retry starts.
        const status = answers.shift()!;
        purchaseStatus.set(status);
        // There is no await before this, so the answer arrives while the component is being
        // constructed, and the animation's clock starts at zero.
        onStatus(status);
      }),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SeatPurchaseService, useValue: purchase },
        { provide: Auth3Service, useValue: auth },
        { provide: EmbeddedHostService, useValue: host },
      ],
    });
    const fixture = TestBed.createComponent(StepConfirmationComponent);
    const retryPayment = vi.fn();
    fixture.componentInstance.retryPayment.subscribe(retryPayment);
    const page = fixture.nativeElement as HTMLElement;
    const after = async (ms: number) => {
      // The async variant also lets pending promises settle, so `after(0)` is enough to finish a
      // poll or a sign-in. The tick then renders the result.
      await vi.advanceTimersByTimeAsync(ms);
      TestBed.tick();
    };
    const press = async () => {
      // Takes the first button on the page and throws if there is none, so the screen with the
      // button must have been reached.
      page.querySelector('button')!.click();
      await after(0);
    };
    return { page, purchase, retryPayment, after, press };
  }

  it.each([
    ['is asked about again until the service says that it brought nothing', false],
    ['is made anew then', true],
  ])('at another try, a payment %s', async (_, isUnpaid) => {
    // Leads to the failed screen with its retry button. The second answer is used only if the
    // payment may still come, as the retry then polls again: two polls and no `retryPayment`,
    // against one poll and one `retryPayment` for an unpaid purchase.
    const timedOut: PurchaseStatusResponse = { status: 'failed', timedOut: true };
    const { purchase, retryPayment, after, press } = open([timedOut, { status: 'pending' }], { isUnpaid });
    await after(0);
    await press();
    expect(retryPayment).toHaveBeenCalledTimes(isUnpaid ? 1 : 0);
    expect(purchase.pollPurchaseStatus).toHaveBeenCalledTimes(isUnpaid ? 1 : 2);
  });

  it('leads to our support, and to no other payment, when the money came and nothing else', async () => {
    // Paid and failed without `timedOut` makes the payment stranded, which swaps the button for
    // the support link.
    const { page, after } = open([{ status: 'failed' }], { paid: true });
    await after(0);
    expect(page.querySelector('[role=alert]')?.textContent).toContain('pi_1');
    expect(page.querySelector('a')?.href).toMatch(/^mailto:/);
    expect(page.querySelector('button')).toBeNull();
  });

  it('signs a new buyer in, also at the second attempt', async () => {
    // Only the first call fails; the second falls back to the success set in `beforeEach`.
    auth.loginWithMagicLink.mockRejectedValueOnce(new Error('No connection'));
    const { page, after, press } = open([{ status: 'ready', autoLoginToken: 'key' }]);
    // Two seconds of ticks come before the screen with the button.
    await after(1999);
    expect(page.querySelector('button')).toBeNull();
    // The tick comes at 1200 ms and the success screen 800 ms later. At 1999 ms the processing
    // screen, which has no button, is still there.
    await after(1);
    // Stands for the wizard's own address, which the login flow must drop before it signs anybody
    // in.
    TestBed.inject(AppStore).redirectUrl = '/public/register/tutor';
    await press();
    expect(page.querySelector('[role=alert]')?.textContent).toMatch(/loginFailed$/);
    await press();
    // The purchase record outlives the failed attempt, so the second one can use the same token.
    expect(auth.loginWithMagicLink.mock.calls).toEqual([['key'], ['key']]);
    expect(TestBed.inject(AppStore).redirectUrl).toBeNull();
    expect(page.querySelector('[role=alert]')).toBeNull();
  });

  it('leads to the sign-in page once the key has run out', async () => {
    // 401 is one of the statuses that count as refused, so the flow navigates to the sign-in page
    // instead of showing `loginFailed`.
    auth.loginWithMagicLink.mockRejectedValue(new HttpErrorResponse({ status: 401 }));
    const { after, press } = open([{ status: 'ready', autoLoginToken: 'key' }]);
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    await after(2000);
    await press();
    const email = 'nell@quay.example';
    expect(navigate).toHaveBeenCalledExactlyOnceWith(['/auth/tutor/tutor'], { queryParams: { email } });
  });

  // The first two rows show that an address from the service takes precedence over the default
  // one. The last row shows the exception: after `add-product` the target is the fixed product
  // route, even when the service names another.
  it.each<[PurchaseIntent, PurchaseStatusResponse, string]>([
    ['renewal', { status: 'ready' }, '/tutor/tutor/more/billing'],
    ['renewal', { status: 'ready', redirectUrl: '/there' }, '/there'],
    ['add-seats', { status: 'ready' }, '/tutor/manage'],
    ['add-product', { status: 'ready', redirectUrl: '/there' }, '/play'],
  ])('renews the session after "%s"', async (intent, answer, target) => {
    const { after, press } = open([answer], { intent });
    await after(2000);
    await press();
    expect(auth.reAuthenticate).toHaveBeenCalledExactlyOnceWith(target, { forceFreshSummary: true });
  });

  it('leaves the sign-in to a host page', async () => {
    const { after, press } = open([{ status: 'ready', autoLoginToken: 'key' }], { embedded: true });
    await after(2000);
    await press();
    // The host page gets the token and the email address, so that it can do the sign-in itself.
    const told = { mode: 'signup', autoLoginToken: 'key', orgType: 'tutor', email: 'nell@quay.example' };
    expect(host.notifyComplete).toHaveBeenCalledExactlyOnceWith(told);
    expect(auth.loginWithMagicLink).not.toHaveBeenCalled();

    // The stub is read anew at each press. The purchase is still embedded but no longer framed, so
    // there is no host to tell and the magic link is used here.
    host.isFramed = false;
    await press();
    expect(auth.loginWithMagicLink).toHaveBeenCalledExactlyOnceWith('key');
    expect(host.notifyComplete).toHaveBeenCalledOnce();
  });
});
