import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

const formats = new Map<string, Intl.NumberFormat>();

/** @param decimals none for as many as the currency has */
function formatOf(locale: 'en' | 'en-GB', currency: string, decimals?: number): Intl.NumberFormat {
  const key = `${locale} ${currency} ${decimals}`;
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  const format = formats.get(key) ?? new Intl.NumberFormat(locale, { style: 'currency', currency, ...digits });
  formats.set(key, format);
  return format;
}

/** With the currency's symbol and usual decimals. A half is rounded as in the total, so that the lines add up to it. */
export function money(amount: number, currency = 'GBP'): string {
  const format = formatOf('en', currency);
  return format.format(floatToFloat2dp(amount, format.resolvedOptions().maximumFractionDigits ?? 2));
}

/** An amount of a seat purchase, as the British write it: with "US$" for a dollar. It comes rounded from the service. */
export const britishMoney = (amount: number, currency?: string, decimals?: number): string =>
  formatOf('en-GB', currency || 'GBP', decimals).format(amount);
