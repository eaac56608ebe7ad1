import { formatLogAction, productNameFor, statusName } from './purchase-codes';

it.each([
  [undefined, 'Unknown'],
  [8, 'QLVO'],
  [9, 'Cogwick'],
  [5, 'Unknown'],
])('product %s is %s', (id, name) => {
  expect(productNameFor(id)).toBe(name);
});

it.each([
  ['', ''],
  ['PAYMENT_CONFIRMED', 'Payment Confirmed'],
  ['org__created', 'Org  Created'],
])('the log calls %j "%s"', (action, words) => {
  expect(formatLogAction(action)).toBe(words);
});

it('calls a purchase without a payment "Not Paid"', () => {
  expect(['processing', 'cancelled'].map(statusName)).toEqual(['Not Paid', 'Cancelled']);
});
