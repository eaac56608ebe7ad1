import { DestroyRef, inject, type Signal, signal } from '@angular/core';

/** The device's time in milliseconds, anew every second while the caller lives. Call it where you inject. */
export function tickingClock(): Signal<number> {
  const now = signal(Date.now());
  const timer = setInterval(() => now.set(Date.now()), 1000);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now.asReadonly();
}
