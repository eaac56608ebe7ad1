import type { ValidatorFn } from '@angular/forms';

const latinText = /^[\p{Script=Latin}\p{M}\d\s.,\-'/()&#@+:;"]*$/u;

/**
 * Accepts only what the service can print and post: Latin letters with their accents, digits and common punctuation.
 * Ligatures, full-width letters and the curved quotation marks of phone keyboards are replaced by ordinary ones in the
 * field itself.
 */
export const latinTextValidator = (): ValidatorFn => (control) => {
  const { value } = control;
  if (typeof value !== 'string' || !value) return null;
  const text = value
    .normalize('NFKC')
    .replace(/[\u2018\u2019]/g, "'")
    .replace(/[\u201C\u201D]/g, '"');
  if (text !== value) control.setValue(text, { emitEvent: false });
  return latinText.test(text) ? null : { invalidCharacters: true };
};
