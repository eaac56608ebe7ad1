/*
 * Checks in two tables how a typed percentage is read and how a cell's value is converted for
 * saving.
 */
import { parsePercent, processFieldValue } from './country-payment-columns';

// Neither '2o' nor '1,5' converts to a number, so the old 20 stays.
it.each<[string | null, number]>([
  ['17.5', 17.5],
  ['20%', 20],
  ['', 0],
  [null, 0],
  ['2o', 20],
  ['1,5', 20],
])('a tax of 20 becomes %j as %j', (newValue, percent) => {
  expect(parsePercent({ newValue, oldValue: 20 })).toBe(percent);
});

it.each([
  ['ccProviderB2B', '', null],
  ['ccProviderB2B', 'stripe', 'stripe'],
  ['reverseChargeB2B', false, false],
  ['bestCurrency', 'EUR', 'EUR'],
])('%s is saved from %j as %j', (field, value, saved) => {
  expect(processFieldValue(field, value)).toBe(saved);
});
