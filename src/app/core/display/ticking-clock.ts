import { DestroyRef, inject, type Signal, signal } from '@angular/core';

/** The device's time in milliseconds, read anew while the caller lives. Call it where you inject. */
export function tickingClock(everyMs = 1000): Signal<number> {
  const now = signal(Date.now());
  const timer = setInterval(() => now.set(Date.now()), everyMs);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now.asReadonly();
}
