import { effect, type Signal, signal, untracked } from '@angular/core';
import type { Observable } from 'rxjs';

/**
 * The latest value of a stream that an input brings; another stream takes over when the input changes. Every value
 * counts as new, since streams may deliver the same object again after changing it.
 * @param stream is called in a component's constructor phase to follow the signals that it reads
 */
export function latest<T>(stream: () => Observable<T> | undefined): Signal<T | undefined> {
  const value = signal<T | undefined>(undefined, { equal: () => false });
  effect((onCleanup) => {
    const source = stream();
    const subscription = untracked(() => source?.subscribe((next) => value.set(next)));
    onCleanup(() => subscription?.unsubscribe());
  });
  return value.asReadonly();
}
