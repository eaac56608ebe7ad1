import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { serverClock } from '#app/core/state/server-clock';

/** The service's time in milliseconds, read anew while the caller lives. Call it where you inject. */
export function tickingClock(everyMs = 1000): Signal<number> {
  const now = signal(serverClock.now());
  const timer = setInterval(() => now.set(serverClock.now()), everyMs);
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return now.asReadonly();
}
