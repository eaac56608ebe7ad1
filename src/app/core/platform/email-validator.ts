import type { ValidationErrors, ValidatorFn } from '@angular/forms';

const atom = '[^<>()[\\]\\\\.,;:\\s@"]+';
const local = `(?:${atom}(?:\\.${atom})*|".+")`;
const domain = '(?:\\[\\d{1,3}(?:\\.\\d{1,3}){3}\\]|(?:[a-z\\d-]+\\.)+[a-z]{2,})';
const address = new RegExp(`^${local}@${domain}$`);

export const isEmailAddress = (text: string): boolean => address.test(text.toLowerCase());

/** Checks an e-mail field once the user has typed something into it; an empty field is the business of `required`. */
export function emailValidator(): ValidatorFn {
  return (control): ValidationErrors | null => {
    if (control.pristine || !control.value) return null;
    return isEmailAddress(String(control.value)) ? null : { invalid: true };
  };
}
