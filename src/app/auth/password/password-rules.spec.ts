/*
 * Runs the three password rules together on small form groups and compares the merged errors,
 * where null means that all rules pass.
 */
import { FormControl, FormGroup, type ValidatorFn } from '@angular/forms';
import { FindNumberValidator, FindUppercaseValidator, MatchPasswordValidator } from './password-rules';

const validators: ValidatorFn[] = [
  FindNumberValidator.findNumber,
  FindUppercaseValidator.findUppercase,
  MatchPasswordValidator.MatchPassword,
];

const errorsOf = (fields: Record<string, string>) => {
  const controls = Object.entries(fields).map(([name, value]) => [name, new FormControl(value)]);
  // The rules sit on the group, as they look up its fields by name.
  return new FormGroup(Object.fromEntries(controls), validators).errors;
};

// "Élan7777" passes because lowercasing changes its first letter. In the last row `confirm`
// matches, but `confirm_password` takes precedence and differs.
it.each([
  [{ other: 'x' }, null],
  [
    { password: '', confirm_password: '' },
    { noNumber: true, noUppercase: true },
  ],
  [{ password: 'guitar12', confirm_password: 'guitar12' }, { noUppercase: true }],
  [{ password: 'Élan7777', confirm_password: 'Élan7777' }, null],
  [{ password: 'Guitar12', confirm_password: 'guitar12' }, { noMatch: true }],
  [{ password: 'Guitar12', confirm: 'Guitar12' }, null],
  [{ password: 'Guitar12', confirm: 'Guitar12', confirm_password: 'Guitar1' }, { noMatch: true }],
])('the form %o has the errors %o', (fields, errors) => {
  expect(errorsOf(fields as Record<string, string>)).toEqual(errors);
});
