import type { ValidatorFn } from '@angular/forms';

/**
 * The sign-in takes no notice of capitals and of blanks around a name, so names that differ only in these count as
 * equal.
 */
const plain = (name: string | null) => (name ?? '').trim().toLowerCase();

/** Refuses a username that is taken. A field that the user has not changed is always valid. */
export function usernameNotUniqueValidator(taken: Readonly<Record<string, string>> | readonly string[]): ValidatorFn {
  const names = new Set(Object.values(taken).map(plain));
  return ({ dirty, value }) => (dirty && value && names.has(plain(value)) ? { username: 'not unique' } : null);
}
