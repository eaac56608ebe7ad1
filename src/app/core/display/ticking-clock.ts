import { computed, DestroyRef, inject, type Signal, signal } from '@angular/core';
import { serverClock } from '#app/core/state/server-clock';

/** The service's time in milliseconds, read anew while the caller lives. Call it where you inject. */
export function tickingClock(everyMs = 1000): Signal<number> {
  const { now, stop } = start(everyMs);
  inject(DestroyRef).onDestroy(stop);
  return now;
}

/** A device that sleeps stops its timers: the time is read at once when the page comes back into sight. */
function start(everyMs: number): { now: Signal<number>; stop: () => void } {
  const now = signal(serverClock.now());
  const read = () => now.set(serverClock.now());
  const timer = setInterval(read, everyMs);
  document.addEventListener('visibilitychange', read);
  const stop = () => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', read);
  };
  return { now: now.asReadonly(), stop };
}

let shared: Signal<number> | undefined;

/**
 * Gives a record a field that the clock changes. Whoever reads it has it as it is now, and a screen that shows it changes
 * with it. A copy made by `...` keeps what the field was.
 */
export function followClock<Value>(record: object, field: string, read: () => Value): void {
  const shown = computed(() => {
    shared ??= start(1000).now;
    shared();
    return read();
  });
  const get = () => {
    shown();
    return read();
  };
  Object.defineProperty(record, field, { get, enumerable: true, configurable: true });
}
