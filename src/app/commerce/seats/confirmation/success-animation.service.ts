/*
 * Plays a chain of timeouts that switches the signals of the confirmation step and reports READY
 * on the way. Counted from the start, the final tick comes at 1200 ms, the success content at 2000
 * ms and the shake at 5000 ms. Each link starts the next, so a single `timer` is enough to cancel
 * the whole chain.
 */
import { DestroyRef, inject, Service, signal } from '@angular/core';
import { PurchaseStatus } from '#app/commerce/seats/seat-purchase-codes';

const TICK_DELAY_MS = 1200;
const READY_DELAY_MS = 800;
/** At this moment the logo lands: see `confirmation-success.component.scss`. */
const SHAKE_DELAY_MS = 3000;

/** Times the short animations between a finished purchase and its success screen. The confirmation step provides it. */
@Service({ autoProvided: false })
export class SuccessAnimationService {
  readonly accountSetupComplete = signal(false);
  readonly showFinalTick = signal(false);
  readonly showSuccessContent = signal(false);
  readonly showShake = signal(false);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  triggerSuccessSequence(onStatus: (status: PurchaseStatus) => void): void {
    this.accountSetupComplete.set(true);
    this.after(TICK_DELAY_MS, () => {
      this.showFinalTick.set(true);
      this.after(READY_DELAY_MS, () => {
        // Set together with the flags in one callback, so that no rendering falls between READY
        // and its content.
        onStatus(PurchaseStatus.READY);
        this.showFinalTick.set(false);
        this.showSuccessContent.set(true);
        this.after(SHAKE_DELAY_MS, () => this.showShake.set(true));
      });
    });
  }

  reset(): void {
    clearTimeout(this.timer);
    const flags = [this.accountSetupComplete, this.showFinalTick, this.showSuccessContent, this.showShake];
    for (const flag of flags) flag.set(false);
  }

  private after(delay: number, next: () => void): void {
    // Starting the sequence again replaces the pending link instead of running two chains.
    clearTimeout(this.timer);
    this.timer = setTimeout(next, delay);
  }
}
