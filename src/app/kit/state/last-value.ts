import { linkedSignal, type Resource, type Signal } from '@angular/core';

/** The latest value that a resource has had: it stays while another is on its way, and when that fails. */
export const lastValue = <T>(of: Resource<T>): Signal<T | undefined> =>
  linkedSignal<T | undefined, T | undefined>({
    source: () => (of.hasValue() ? of.value() : undefined),
    computation: (value, before) => value ?? before?.value,
  }).asReadonly();
