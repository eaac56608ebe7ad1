/*
 * Checks with tables of examples that a number is judged by its country's format, and how typed
 * text is tidied.
 */
import { FormControl } from '@angular/forms';
import { tidyVatNumber, vatNumberValidator } from './vat-number';

describe('a VAT number', () => {
  // Ten digits fail for `LT`, which takes 9 or 12. `JP` has no format, so only the limit of 19
  // characters counts: the last number has 20.
  it.each([
    ['GB', '', true],
    ['GB', 'gb123456789', true],
    ['GB', 'GBHA123', true],
    ['GB', 'GB1234567890', false],
    ['GB', 'GB 123456789', false],
    ['IE', 'IE1234567WA', true],
    ['LT', 'LT1234567890', false],
    ['JP', 'JP any thing', true],
    ['JP', 'JP345678901234567890', false],
  ])('in %s, "%s" passes: %s', (country, number, passes) => {
    expect(new FormControl(number, vatNumberValidator(country)).valid).toBe(passes);
  });

  it("gets the country's code, and loses its blanks and an e-mail address", () => {
    const typed = ['1', '12', 'gb12', ' GB 123 4567 82 ', 'ann@fern.example'];
    expect(typed.map((text) => tidyVatNumber(text, 'GB'))).toEqual(['1', 'GB12', 'gb12', 'GB123456782', '']);
    expect(tidyVatNumber('el123456789', 'GR')).toBe('GR123456789');
  });
});
