import { effect, type Signal, signal, untracked } from '@angular/core';
import type { Observable } from 'rxjs';

/**
 * Follows a stream that an input brings, and another one when the input changes.
 * @param stream may read signals
 */
export function follow<T>(stream: () => Observable<T> | undefined, next: (value: T) => void): void {
  effect((onCleanup) => {
    const source = stream();
    const subscription = untracked(() => source?.subscribe(next));
    onCleanup(() => subscription?.unsubscribe());
  });
}

/** The latest value of such a stream. Each counts as new: streams may deliver an object again after changing it. */
export function latest<T>(stream: () => Observable<T> | undefined): Signal<T | undefined> {
  const value = signal<T | undefined>(undefined, { equal: () => false });
  follow(stream, (next) => value.set(next));
  return value.asReadonly();
}
