import type { Phrase } from '#app/core/display/wording';
import type { PlanDiscount } from '#app/commerce/subscriptions/api/family-subscription.api';

/**
 * What a discount code takes off, with its description; or the key of the text that says why it is refused, which may
 * be empty.
 */
type DiscountOffer = { amount: number; offer: Phrase } | { refusal: string };

const text = (key: string) => `registrationPayment.${key}`;

const discountRefusals: Readonly<Record<string, string | undefined>> = {
  invalid: text('codeInvalid'),
  plan: text('codePlan'),
  maxuses: text('codeMaxuses'),
  expired: text('codeExpired'),
  currencyGBP: text('codeCurrency'),
};

/** @param total of the order, in the plan's currency */
export function offerOf(
  { errorCode, percent = 0, amount = 0 }: PlanDiscount,
  total: number,
  currency: string,
): DiscountOffer {
  if (errorCode) return { refusal: discountRefusals[errorCode] ?? '' };
  if (percent > 0)
    return { amount: (total * percent) / 100, offer: { key: text('percentOffer'), params: { percent } } };
  if (amount > 0 && currency !== 'GBP') return { refusal: text('codeCurrency') };
  if (!(amount > 0)) return { refusal: text('codeInvalid') };
  const off = Math.min(total, amount);
  const pounds = off.toFixed(2).replace('.00', '');
  return { amount: off, offer: { key: text('poundsOffer'), params: { pounds } } };
}
