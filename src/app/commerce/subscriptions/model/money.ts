import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

const formats = new Map<string, Intl.NumberFormat>();

/** @param decimals how many to write; undefined for the usual number of the currency */
function formatOf(locale: 'en' | 'en-GB', currency: string, decimals?: number): Intl.NumberFormat {
  const key = `${locale} ${currency} ${decimals}`;
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  const format = formats.get(key) ?? new Intl.NumberFormat(locale, { style: 'currency', currency, ...digits });
  formats.set(key, format);
  return format;
}

/**
 * Writes an amount with the currency's symbol and usual decimals. It rounds as the total does, so that the two agree.
 */
export function money(amount: number, currency = 'GBP'): string {
  const format = formatOf('en', currency);
  return format.format(floatToFloat2dp(amount, format.resolvedOptions().maximumFractionDigits ?? 2));
}

/**
 * Writes an amount of a seat purchase as the British do, for example with "US$" for dollars. The service has rounded
 * it.
 */
export const britishMoney = (amount: number, currency?: string, decimals?: number): string =>
  formatOf('en-GB', currency || 'GBP', decimals).format(amount);
