import { DestroyRef, inject, Injectable, signal } from '@angular/core';

/** The time for all panels of a list, so that a battle starts, closes and ends before the pupil's eyes. */
@Injectable()
export class BattleClock {
  private readonly tick = signal(Date.now());

  /** Milliseconds; up to a second old. */
  readonly now = this.tick.asReadonly();

  constructor() {
    const timer = setInterval(() => this.tick.set(Date.now()), 1000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }
}
