import type { ValidatorFn } from '@angular/forms';

const latinText = /^[\p{Script=Latin}\p{M}\d\s.,\-'/()&#@+:;"]*$/u;

/** Writes "12½" as "12 1/2". */
const plainFraction = (_: string, digit: string, fraction: string): string =>
  `${digit && `${digit} `}${fraction.normalize('NFKC').replace('\u2044', '/')}`;

/**
 * Accepts only what the service can print and post: Latin letters with their accents, digits and common punctuation.
 * Ligatures, full-width letters, fractions and whatever people type for an apostrophe are replaced by ordinary ones in
 * the field itself.
 */
export const latinTextValidator = (): ValidatorFn => (control) => {
  const { value } = control;
  if (typeof value !== 'string' || !value) return null;
  const text = value
    // Normalising would make a blank of the accent that stands for an apostrophe.
    .replace(/[\u0060\u00B4\u02B9\u02BC\u2018\u2019\u2032]/g, "'")
    .replace(/(\d?)([\u00BC-\u00BE\u2150-\u215E])/g, plainFraction)
    .normalize('NFKC')
    .replace(/[\u201C\u201D]/g, '"');
  if (text !== value) control.setValue(text, { emitEvent: false });
  return latinText.test(text) ? null : { invalidCharacters: true };
};
