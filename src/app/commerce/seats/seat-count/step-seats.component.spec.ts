/*
 * Mounts the seat step on the real purchase state, with only the price calculation replaced, so
 * that each test decides when a price arrives or fails. Typing goes through the input and blur
 * events, which make the component clamp the number, store it and ask for a price. The tests then
 * compare the state, the field and the continue button, which depends on the stored price being
 * for the current seat count.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { SeatPurchaseState } from '#app/commerce/seats/purchase/seat-purchase-state';
import type { SeatPricing, SeatPurchaseConfig } from '#app/commerce/seats/purchase/seat-purchase-records';
import { StepSeatsComponent } from './step-seats.component';

async function open() {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: IconService, useValue: {} }],
  });
  const state = TestBed.inject(SeatPurchaseState);
  state.setConfig({
    orgType: 'family',
    countries: [],
    product: { minSeats: 3, maxSeats: 50 },
  } as unknown as SeatPurchaseConfig);
  // Stores a price for the number of seats at the moment of the call, because the step compares
  // `pricing().seatCount` with its own count before it lets the buyer go on.
  const price = vi.spyOn(TestBed.inject(SeatPurchaseService), 'calculatePricing').mockImplementation(async () => {
    state.setPricing({ seatCount: state.seatCount() } as SeatPricing);
  });
  // Has to run before the component is created: without a first price the step would start with
  // its price missing.
  await price();
  const fixture = TestBed.createComponent(StepSeatsComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  const box = page.querySelector('input')!;
  return {
    page,
    price,
    state,
    fixture,
    box,
    // Looked up afresh at each call, since the button is gone while the count is at the maximum.
    goOn: () => page.querySelector<HTMLButtonElement>('dv-button button'),
    // Sends one blur after all the texts, so they count as a single edit of which the last
    // readable number is used.
    async enter(...texts: string[]) {
      for (const text of texts) {
        box.value = text;
        box.dispatchEvent(new Event('input'));
      }
      box.dispatchEvent(new Event('blur'));
      await fixture.whenStable();
    },
  };
}

describe('the step for the seats', () => {
  it('keeps the count within what is sold, and offers a school subscription at the top', async () => {
    const { enter, box, state, page, goOn } = await open();
    // In the third row the empty text parses to NaN and is ignored, so the 1 typed before it stays
    // pending and is raised to the minimum of 3.
    for (const [texts, count] of [
      [['12'], 12],
      [['0'], 3],
      [['12', '1', ''], 3],
    ] as const) {
      await enter(...texts);
      expect([state.seatCount(), box.value]).toEqual([count, String(count)]);
      expect(goOn()?.disabled).toBe(false);
    }
    await enter('999');
    // Both numbers are cut to 50, so the second edit leaves the count unchanged; the field shows
    // 50 only because the blur handler writes to it directly.
    await enter('998');
    expect([state.seatCount(), box.value]).toEqual([50, '50']);
    expect(goOn()).toBeNull();
    expect(page.querySelector('a')?.rel).toContain('noopener');
  });

  it('goes on only with the price of these seats', async () => {
    const { enter, price, page, goOn, fixture } = await open();
    // Fails one call only. The stored price then still belongs to the earlier count, and the retry
    // button below reaches the working mock again.
    price.mockRejectedValueOnce(new Error('no connection'));
    await enter('9');
    expect(goOn()?.disabled).toBe(true);
    page.querySelector<HTMLElement>('[role=alert] button')!.click();
    await fixture.whenStable();
    expect(goOn()?.disabled).toBe(false);
  });

  it('waits for the price of another country or with a code, but hears a press right after typing', async () => {
    const { box, price, state, goOn, fixture } = await open();
    const complete = vi.fn();
    fixture.componentInstance.complete.subscribe(complete);
    // Loading that the step did not start itself, as after a change of country, has to block the
    // button.
    state.setPricingLoading(true);
    await fixture.whenStable();
    expect(goOn()?.disabled).toBe(true);
    state.setPricingLoading(false);

    let answer!: () => void;
    price.mockImplementationOnce(async () => {
      state.setPricingLoading(true);
      await new Promise<void>((resolve) => (answer = resolve));
      state.setPricing({ seatCount: state.seatCount() } as SeatPricing);
      state.setPricingLoading(false);
    });
    box.value = '4';
    box.dispatchEvent(new Event('input'));
    box.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    // The price is still open here, so the press has to wait for the step's own promise and
    // complete only after `answer()`.
    goOn()!.click();
    expect(complete).not.toHaveBeenCalled();
    answer();
    await vi.waitFor(() => expect(complete).toHaveBeenCalledOnce());
  });
});
