/*
 * Tests the renewal page with the wizard replaced by a bare component that projects its content.
 * The API's answer about eligibility is mocked, while the purchase service and the embedded mode
 * are real, so the tests cover the way from that answer to the text, the buttons and the session.
 * No translations are loaded, so the page shows the keys themselves.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { SeatPurchaseApi } from '#app/commerce/seats/purchase/seat-purchase.api';
import type { RenewalEligibility } from '#app/commerce/seats/purchase/seat-purchase-records';
import { PurchaseWizardComponent } from './purchase-wizard.component';
import { SeatPurchaseRenewalComponent } from './seat-purchase-renewal.component';

/**
 * Must declare each input that the page binds, or the template would fail. `emphasizeBilling` is a
 * string here because a bare attribute passes an empty string.
 */
@Component({ selector: 'qlv-purchase-wizard', template: '<ng-content />' })
class WizardComponent {
  readonly title = input<string>();
  readonly backUrl = input<string>();
  readonly fixedHeader = input<boolean>();
  readonly emphasizeBilling = input<string>();
  readonly refused = input<boolean>();
  readonly load = input.required<() => Promise<unknown>>();
}

describe('a renewal that is refused', () => {
  // Opens the page for organisation 201 and user 7, and returns once the refusal is rendered.
  async function open(record: RenewalEligibility, embedded: boolean, token?: string) {
    const snapshot = {
      data: embedded ? { embedded, serviceType: 'cogwick' } : {},
      paramMap: convertToParamMap({ orgId: '201', userId: '7' }),
      queryParamMap: convertToParamMap(token ? { token } : {}),
    };
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideRouter([]), { provide: ActivatedRoute, useValue: { snapshot } }],
    });
    TestBed.overrideComponent(SeatPurchaseRenewalComponent, {
      remove: { imports: [PurchaseWizardComponent] },
      add: { imports: [WizardComponent] },
    });
    // Comes after the override, since `TestBed.inject` creates the test module, which can't be
    // configured any more from then on.
    vi.spyOn(TestBed.inject(SeatPurchaseApi), 'renewalEligibility').mockResolvedValue(record);
    const fixture = TestBed.createComponent(SeatPurchaseRenewalComponent);
    TestBed.tick();
    const wizard = fixture.debugElement.children[0].componentInstance as WizardComponent;
    // The first call reads the input, the second runs the loader. The replacement never does so by
    // itself, unlike the real wizard.
    await wizard.load()();
    TestBed.tick();
    return { fixture, wizard, page: fixture.nativeElement as HTMLElement };
  }

  const key = 'seatPurchase.renewal.notEligible.';

  it.each([
    ['too_early', 'tooEarly'],
    ['renewal_queued', 'renewalQueued'],
    ['no_active_subscription', 'noActiveSubscription'],
    ['anything else', 'noActiveSubscription'],
  ])('for "%s" says why', async (reason, message) => {
    const { wizard, page } = await open(
      { eligible: false, reason, currentExpiry: '2027-05-01', daysRemaining: 126 },
      false,
    );
    expect(wizard.refused()).toBe(true);
    const [why, until] = [...page.querySelectorAll('p')].map(({ textContent }) =>
      textContent.replace(/\s+/g, ' ').trim(),
    );
    expect(page.querySelector('h2')?.textContent).toBe(`${key}title`);
    expect(why).toBe(key + message);
    expect(until).toBe(`${key}currentExpiry: 2027-05-01 (126 ${key}daysRemaining)`);
  });

  it('leads from a host page to the product that is missing, and knows the session after a reload too', async () => {
    const refusal: RenewalEligibility = { eligible: false, reason: 'no_active_subscription', orgType: 'tutor' };
    const { fixture, page } = await open(refusal, true, 'session');
    const go = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    expect(page.querySelector('h2')?.textContent).toBe('seatPurchase.product.cogwick.tutor.title');
    expect(await TestBed.inject(JwtService).getJwt()).toBe('session');
    // Takes the first button in the document. The one for subscribing stands before the override,
    // which development mode shows as well.
    page.querySelector('button')!.click();
    expect(go).toHaveBeenCalledExactlyOnceWith(['/register/add-product', 201, 7, 'cogwick']);
    fixture.destroy();
    expect(await TestBed.inject(JwtService).getJwt()).not.toBe('session');

    // New services are created here and no token is passed, so the session has to come from
    // something that outlives both the injector and the clearing on destroy.
    TestBed.resetTestingModule();
    await open(refusal, true);
    expect(await TestBed.inject(JwtService).getJwt()).toBe('session');
  });
});
