import type { ValidatorFn } from '@angular/forms';

/** Refuses a username that somebody has; a field that the user has not touched passes. */
export function usernameNotUniqueValidator(taken: Readonly<Record<string, string>> | readonly string[]): ValidatorFn {
  return (control) =>
    control.dirty && Object.values(taken).includes(control.value) ? { username: 'not unique' } : null;
}
