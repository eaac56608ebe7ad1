import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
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
  const host = { notifyComplete: vi.fn(), isFramed: true };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockReturnValue();
    for (const call of [...Object.values(auth), host.notifyComplete]) call.mockReset().mockResolvedValue(undefined);
  });
  afterEach(() => void vi.useRealTimers());

  function open(
    answers: PurchaseStatusResponse[],
    { paid = true, intent = 'signup' as PurchaseIntent, embedded = false } = {},
  ) {
    const purchaseStatus = signal<PurchaseStatusResponse | null>(null);
    const purchase = {
      purchaseStatus,
      formData: signal({ seatCount: 3, email: 'nell@quay.example' }),
      ...{ intent: signal(intent), intentConfig: signal(INTENT_CONFIG[intent]), embedded: signal(embedded) },
      ...{ paid: signal(paid), devSkipMode: signal(false), orgType: signal('tutor'), serviceType: signal(null) },
      pollPurchaseStatus: vi.fn(async (onStatus: (status: PurchaseStatusResponse) => void) => {
        const status = answers.shift()!;
        purchaseStatus.set(status);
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
      await vi.advanceTimersByTimeAsync(ms);
      TestBed.tick();
    };
    const press = async () => {
      page.querySelector('button')!.click();
      await after(0);
    };
    return { page, purchase, retryPayment, after, press };
  }

  const timedOut: PurchaseStatusResponse = { status: 'failed', timedOut: true };

  it.each([
    ['money that was reported is asked about again', timedOut, true, 0],
    ['a payment that nobody has seen is made anew', timedOut, false, 1],
    ['a failed one as well', { status: 'failed' } as const, true, 1],
  ])('at another try, %s', async (_, answer, paid, payments) => {
    const { purchase, retryPayment, after, press } = open([answer, { status: 'pending' }], { paid });
    await after(0);
    await press();
    expect(retryPayment).toHaveBeenCalledTimes(payments);
    expect(purchase.pollPurchaseStatus).toHaveBeenCalledTimes(2 - payments);
  });

  it('signs a new buyer in, also at the second attempt', async () => {
    auth.loginWithMagicLink.mockRejectedValueOnce(new Error('No connection'));
    const { page, after, press } = open([{ status: 'ready', autoLoginToken: 'key' }]);
    await after(1999);
    expect(page.querySelector('button')).toBeNull();
    await after(1);
    TestBed.inject(AppStore).redirectUrl = '/public/register/tutor';
    await press();
    expect(page.querySelector('[role=alert]')?.textContent).toBe('No connection');
    await press();
    expect(auth.loginWithMagicLink.mock.calls).toEqual([['key'], ['key']]);
    expect(TestBed.inject(AppStore).redirectUrl).toBeNull();
    expect(page.querySelector('[role=alert]')).toBeNull();
  });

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
    const told = { mode: 'signup', autoLoginToken: 'key', orgType: 'tutor', email: 'nell@quay.example' };
    expect(host.notifyComplete).toHaveBeenCalledExactlyOnceWith(told);
    expect(auth.loginWithMagicLink).not.toHaveBeenCalled();

    host.isFramed = false;
    await press();
    expect(auth.loginWithMagicLink).toHaveBeenCalledExactlyOnceWith('key');
    expect(host.notifyComplete).toHaveBeenCalledOnce();
  });
});
