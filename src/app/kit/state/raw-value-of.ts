import { computed, effect, type Signal, signal, untracked } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

/** The value of a control or a form, disabled parts included. Call it where you inject. */
export function rawValueOf<Control extends AbstractControl>(
  control: () => Control,
): Signal<ReturnType<Control['getRawValue']>> {
  const changes = signal(0);
  effect((onCleanup) => {
    const changing = control().valueChanges.subscribe(() => untracked(() => changes.update((count) => count + 1)));
    onCleanup(() => changing.unsubscribe());
  });
  return computed(
    () => {
      changes();
      return control().getRawValue();
    },
    // Even an equal value is told: a reader may also look at the control's validity or lock, which change without it.
    { equal: () => false },
  );
}
