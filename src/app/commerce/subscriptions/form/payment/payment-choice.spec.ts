/*
 * Runs settled over six pairs of offer and total, and checks both the way to pay it picks and that
 * a second pass changes nothing. Each row gives a choice, a total, a country's offer and the
 * expected outcome. The offers differ in which ways are allowed, and only the one for cards names
 * a provider, so the invoice row exercises the fallback provider instead.
 */
import type { PaymentMethodChoice } from '#app/commerce/subscriptions/model/subscription-form';
import { noPaymentChoice, type PaymentOffer, settled } from './payment-choice';

const both = { ccAllowed: true, invoiceAllowed: true };
const cards = { ccAllowed: true, invoiceAllowed: false, ccProvider: { id: 'fastspring' } };
const invoices = { ccAllowed: false, invoiceAllowed: true };
const neither = { ccAllowed: false, invoiceAllowed: false };
const card = { type: 'card', complete: true } as const;

// toMatchObject compares only the fields a row lists, so the invoice details that some results
// also carry don't matter.
it.each<[string, PaymentMethodChoice, number, PaymentOffer, PaymentMethodChoice]>([
  ['a choice stands', card, 10, both, card],
  ['nothing to pay', card, 0, both, { type: 'free', complete: false }],
  ['a price again', { type: 'free', complete: true }, 10, both, { type: null, complete: false }],
  ['cards alone', noPaymentChoice, 0, cards, { ...card, via: 'fastspring' }],
  ['invoices alone', noPaymentChoice, 10, invoices, { type: 'invoice', via: 'freeagent', complete: false }],
  ['no way to pay', card, 10, neither, { type: null, complete: false }],
])('the way to pay: %s', (_, choice, total, offer, expected) => {
  const result = settled(choice, total, offer);
  expect(result).toMatchObject(expected);
  // The form passes the result back to the step, which must not change it again.
  expect(settled(result, total, offer)).toBe(result);
});
