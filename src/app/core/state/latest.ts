import { effect, type Signal, signal, untracked } from '@angular/core';
import type { Observable } from 'rxjs';

/**
 * Subscribes to the stream that a component's input brings, and to the new one when the input changes.
 * @param stream may read signals
 */
export function follow<T>(stream: () => Observable<T> | undefined, next: (value: T) => void): void {
  effect((onCleanup) => {
    const source = stream();
    const subscription = untracked(() => source?.subscribe(next));
    onCleanup(() => subscription?.unsubscribe());
  });
}

/**
 * The latest value of a stream that a component's input brings, as in `follow`. Each value counts as new: streams may
 * deliver an object again after changing it.
 */
export function latest<T>(stream: () => Observable<T> | undefined): Signal<T | undefined> {
  const value = signal<T | undefined>(undefined, { equal: () => false });
  follow(stream, (next) => value.set(next));
  return value.asReadonly();
}
