/*
 * Checks the rendered price summary: the end date for each kind of purchase, the tax line, and how
 * a discount code is refused, accepted, removed or cancelled. The helper open() fills the real
 * purchase state before rendering. The discount test replaces only the price calculation, so its
 * clicks run through the component's own code and the real form data.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import type { RenewalEligibility, SeatPricing } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { SeatPurchaseState } from '#app/commerce/seats/purchase/seat-purchase-state';
import { PriceSummaryComponent } from './price-summary.component';

const pricing = {
  currency: 'GBP',
  unitPrice: 2,
  seatCount: 3,
  subtotal: 6,
  taxRate: 0.125,
  taxAmount: 0.75,
  total: 6.75,
};

async function open(intent: PurchaseIntent = 'signup', renewalInfo: RenewalEligibility | null = null) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const state = TestBed.inject(SeatPurchaseState);
  state.setIntent(intent);
  state.setRenewalInfo(renewalInfo);
  state.setPricing({ ...pricing, taxType: 'VAT' } as SeatPricing);
  const fixture = TestBed.createComponent(PriceSummaryComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  return { fixture, page, state, text: () => page.textContent.replace(/\s+/g, ' ') };
}

describe('the price summary', () => {
  afterEach(() => vi.useRealTimers());

  // A year after 29 February 2028 rolls over to 1 March 2029. With 40 days left, 405 days are
  // added to 1 December 2026; with -3 the remainder counts as 0, leaving 365. Without
  // daysRemaining no date is shown.
  it.each([
    ['signup', null, '2028-02-29', '1 March 2029'],
    ['renewal', { daysRemaining: 40 }, '2026-12-01', '10 January 2028'],
    ['renewal', { daysRemaining: -3 }, '2026-12-01', '1 December 2027'],
    ['renewal', {}, '2026-12-01', null],
    ['add-seats', null, '2026-12-01', null],
  ] as const)('of a purchase "%s" with %o says on %s when it ends: %s', async (intent, info, today, end) => {
    // Only Date is faked, so real timers keep running while open() waits for the fixture.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today}T12:00`) });
    const { text } = await open(intent, info);
    if (end) expect(text()).toContain(end);
    else expect(text()).not.toContain('expires');
    // The rate of 0.125 is 12.5 percent, rounded to 13.
    expect(text()).toContain('VAT (13%)£0.75');
  });

  it('takes a code that lowers the price, and forgets any other', async () => {
    const { fixture, page, state, text } = await open();
    const purchase = TestBed.inject(SeatPurchaseService);
    const sent: (string | undefined)[] = [];
    vi.spyOn(purchase, 'calculatePricing').mockImplementation(async () => {
      const { discountCode } = purchase.formData();
      sent.push(discountCode);
      // False for any other code, and spreading false adds nothing, so that price carries no
      // discount.
      const discount = discountCode === 'SAVE10' && { discountCode, discountAmount: 1 };
      state.setPricing({ ...pricing, ...discount } as SeatPricing);
    });
    // The selector .dv-text-link hits a different link in each state: the question, cancel or
    // remove.
    const press = async (selector: string) => {
      page.querySelector<HTMLElement>(selector)!.click();
      await fixture.whenStable();
    };
    const apply = async (code: string) => {
      const box = page.querySelector('input')!;
      box.value = code;
      box.dispatchEvent(new Event('input'));
      await fixture.whenStable();
      await press('dv-button-outlined button');
    };
    await press('.dv-text-link');
    await apply('old');
    expect(text()).toContain('seatPurchase.discountCode.invalid');
    expect(purchase.formData().discountCode).toBeUndefined();
    await apply('save10');
    expect(text()).toContain('seatPurchase.discountCode.remove');
    await press('.dv-text-link');
    // The refused OLD is cleared from the form data without another calculation, so no undefined
    // stands between the two codes.
    expect(sent).toEqual(['OLD', 'SAVE10', undefined]);
    expect(page.querySelector('input')?.value).toBe('');

    // The buyer takes the code back while it is still being checked.
    let answer!: () => void;
    // Stays pending until answer() is called, also for the calculation that cancelling starts.
    vi.mocked(purchase.calculatePricing).mockReturnValue(new Promise((resolve) => (answer = resolve)));
    await apply('save10');
    await press('.dv-text-link');
    expect(purchase.formData().discountCode).toBeUndefined();
    answer();
    await fixture.whenStable();
    // An error shows only in the open form, so the form is opened again before looking for one.
    await press('.dv-text-link');
    expect(text()).not.toContain('seatPurchase.discountCode.invalid');
  });
});
