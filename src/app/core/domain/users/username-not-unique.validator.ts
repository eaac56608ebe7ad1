import type { ValidatorFn } from '@angular/forms';

/** At the sign-in, names that differ only in capitals or blanks around them are one. */
const plain = (name: string | null) => (name ?? '').trim().toLowerCase();

/** Refuses a username that somebody has; a field that the user has not touched passes. */
export function usernameNotUniqueValidator(taken: Readonly<Record<string, string>> | readonly string[]): ValidatorFn {
  const names = new Set(Object.values(taken).map(plain));
  return ({ dirty, value }) => (dirty && value && names.has(plain(value)) ? { username: 'not unique' } : null);
}
