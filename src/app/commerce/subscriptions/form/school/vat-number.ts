import type { ValidatorFn } from '@angular/forms';

const maxLength = 19;

/** Format of a VAT number in each country, without the country's code at its beginning. */
const formats: Record<string, RegExp | undefined> = {
  AT: /U\d{8}/,
  BE: /\d{10}/,
  BG: /\d{9,10}/,
  CY: /[0-59]\d{7}[A-Z]/,
  CZ: /(\d{8,10})?/,
  DE: /[1-9]\d{8}/,
  DK: /\d{8}/,
  EE: /10\d{7}/,
  EL: /\d{9}/,
  ES: /[\dA-Z]\d{7}[\dA-Z]/,
  EU: /\d{9}/,
  FI: /\d{8}/,
  FR: /[\dA-Z]{2}\d{9}/,
  GB: /\d{12}|\d{9}|(GD|HA)\d{3}/,
  GR: /\d{8,9}/,
  HR: /\d{11}/,
  HU: /\d{8}/,
  IE: /[\dA-Z*+]{7}[A-Z]{1,2}/,
  IT: /\d{11}/,
  LT: /\d{9}|\d{12}/,
  LU: /\d{8}/,
  LV: /\d{11}/,
  MT: /[1-9]\d{7}/,
  NL: /\d{9}B\d{2}/,
  NO: /\d{9}/,
  PL: /\d{10}/,
  PT: /\d{9}/,
  RO: /[1-9]\d{1,9}/,
  RS: /\d{9}/,
  RU: /\d{10}|\d{12}/,
  SE: /\d{10}01/,
  SI: /[1-9]\d{7}/,
  SK: /[1-9]\d[2-46-9]\d{7}/,
};

/** Checks the format. An empty field passes, and so does any short enough text if the country's format isn't known. */
export function vatNumberValidator(countryCode: string): ValidatorFn {
  const format = formats[countryCode];
  const whole = format && new RegExp(`^${countryCode}(${format.source})$`, 'i');
  return (control) => {
    const value = String(control.value ?? '');
    const fits = !value || (value.length <= maxLength && (!whole || whole.test(value)));
    // Screens look only for `format`.
    return fits ? null : { format: true, vatNo: true };
  };
}

/**
 * Writes a VAT number with the country's code before it and without blanks. If the browser has filled in an e-mail
 * address, the field becomes empty.
 */
export function tidyVatNumber(text: string, countryCode: string): string {
  const typed = text.replace(/\s/g, '');
  if (typed.length < 2) return typed;
  if (typed.includes('@')) return '';
  const prefix = typed.slice(0, 2).toUpperCase();
  // Greek numbers begin with EL instead of the country's code GR.
  if (prefix === 'EL' && countryCode === 'GR') return countryCode + typed.slice(2);
  return prefix === countryCode.toUpperCase() ? typed : countryCode + typed;
}
