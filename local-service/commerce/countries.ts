import { asPurchaseCountry, type CountryPaymentSettings } from '#app/commerce/subscriptions/api/purchase-country';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';
import { Refusal } from '#local/http/calls';
import type { World } from '#local/world/world';

/**
 * What is stored of a country. Its payment providers decide what is allowed there. `exchangeRate` is in pounds for one
 * unit of the currency.
 */
export interface Country extends Omit<
  CountryPaymentSettings,
  'ccAllowed' | 'invoiceAllowed' | 'ccProvider' | 'invoiceProvider'
> {
  aliases?: string[];
  regions?: string[];
}

export const countryTable = (world: World) => world.table<Country>('countries');

export const countries = (world: World): Country[] =>
  [...countryTable(world).values()].toSorted((a, b) => a.name.localeCompare(b.name));

/** Finds a country by its English name or its code. */
export const findCountry = (world: World, text: string | undefined): Country | undefined =>
  countries(world).find(({ name, code }) => code === text || name.toLowerCase() === text?.toLowerCase());

export function countryOf(world: World, text: string | undefined): Country {
  const country = findCountry(world, text);
  if (!country) throw new Refusal(404, { error: 'invalidCountry', message: 'We do not know that country.' });
  return country;
}

export const paymentSettings = (country: Country): CountryPaymentSettings => ({
  ...country,
  ccAllowed: Boolean(country.ccProviderB2B),
  invoiceAllowed: Boolean(country.invProviderB2B),
  ccProvider: country.ccProviderB2B ? { id: country.ccProviderB2B } : null,
  invoiceProvider: country.invProviderB2B ? { id: country.invProviderB2B } : null,
});

/** The country as the account service describes it, which has other names for the same figures. */
export const countryDetail = (country: Country) => ({
  ...asPurchaseCountry(paymentSettings(country)),
  currency: country.bestCurrency,
  requiresVatNo: Boolean(country.requiresVatNumberB2B),
});

export const inCurrency = (pounds: number, { exchangeRate, currencyPrecision }: Country): number =>
  floatToFloat2dp(pounds / exchangeRate, currencyPrecision);
