import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** Rules for a new password, for the form group that holds it and its confirmation. The errors stand on the group. */

const textOf = (group: AbstractControl, field: string): string | undefined => {
  const control = group.get(field);
  return control ? String(control.value ?? '') : undefined;
};

export class FindNumberValidator {
  static findNumber(this: void, group: AbstractControl): ValidationErrors | null {
    const password = textOf(group, 'password');
    return password === undefined || /[0-9]/.test(password) ? null : { noNumber: true };
  }
}

export class FindUppercaseValidator {
  /** Wants a capital letter, of any script. */
  static findUppercase(this: void, group: AbstractControl): ValidationErrors | null {
    const password = textOf(group, 'password');
    return password === undefined || password !== password.toLowerCase() ? null : { noUppercase: true };
  }
}

export class MatchPasswordValidator {
  /**
   * Wants both entries to be the same. The second is the field "confirm_password", or "confirm" where there is none.
   */
  static MatchPassword(this: void, group: AbstractControl): ValidationErrors | null {
    const password = textOf(group, 'password');
    if (password === undefined) return null;
    const confirmation = textOf(group, 'confirm_password') ?? textOf(group, 'confirm');
    return password === confirmation ? null : { noMatch: true };
  }
}
