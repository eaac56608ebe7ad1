/*
 * Checks that a fixed discount is capped at the total and worded without empty pence.
 */
import { offerOf } from './discount-offer';

it.each([
  [5, 9, '5'],
  [2.5, 9, '2.50'],
  [20, 4.2 * 3, '12.60'],
])('a code for £%d off £%d says "£%s discount"', (amount, total, pounds) => {
  expect(offerOf({ amount }, total, 'GBP')).toMatchObject({ offer: { params: { pounds } } });
});
