import { signal } from '@angular/core';

/**
 * A base class with one observable value for each field of the record: reading a field in a template,
 * a computed value or an effect subscribes the reader, assigning it notifies. Values are held by
 * reference, so whoever changes an object in place assigns it again to be heard.
 */
export function signalFields<T extends object>(initial: () => T): new () => T {
  return class {
    constructor() {
      for (const [name, value] of Object.entries(initial())) {
        const field = signal<unknown>(value);
        Object.defineProperty(this, name, { get: field, set: (next) => field.set(next), enumerable: true });
      }
    }
  } as new () => T;
}
