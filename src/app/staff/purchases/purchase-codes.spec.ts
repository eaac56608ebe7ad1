/*
 * Pins down the words staff see for product ids, log codes and statuses, including ids without a
 * name.
 */
import { SeatPurchaseProductId } from '#app/core/net/endpoints/staff/purchase-records';
import { formatLogAction, productNameFor, statusName } from './purchase-codes';

it.each([
  [undefined, 'Unknown'],
  [SeatPurchaseProductId.QLVO_TUTOR, 'QLVO'],
  [SeatPurchaseProductId.COGWICK_TUTOR, 'Cogwick'],
  [5, 'Unknown'],
])('product %s is %s', (id, name) => {
  expect(productNameFor(id)).toBe(name);
});

// Two underscores enclose an empty word, which is kept and so leaves two spaces.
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
