import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

const formats = new Map<string, Intl.NumberFormat>();

/** With the currency's symbol and usual decimals. A half is rounded as in the total, so that the lines add up to it. */
export function money(amount: number, currency = 'GBP'): string {
  const format = formats.get(currency) ?? new Intl.NumberFormat('en', { style: 'currency', currency });
  formats.set(currency, format);
  return format.format(floatToFloat2dp(amount, format.resolvedOptions().maximumFractionDigits ?? 2));
}
