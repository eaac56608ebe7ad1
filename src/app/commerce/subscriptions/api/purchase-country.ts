/** How the service sells in one country. */
export interface CountryPaymentSettings {
  /** Id of the country, which an order sends as `payment_currency_id`. */
  id: number;
  /** Two-letter code. */
  code: string;
  /** English name. The key of its translation is `country.` followed by this name. */
  name: string;
  /** Code of the currency in which prices for this country are shown. */
  bestCurrency: string;
  theirCurrency: string;
  currencyFormat: string;
  /** Decimal places of the currency. */
  currencyPrecision: number;
  exchangeRate: number;
  vatPercent: number;
  vatPercentFamily: number;
  ccProviderB2B?: string | null;
  invProviderB2B?: string | null;
  reverseChargeB2B?: boolean;
  requiresVatNumberB2B?: boolean;
  ccProviderFamily?: string | null;
  purchaseAllowed: boolean;
  trialAllowed: boolean;
  ccAllowed: boolean;
  invoiceAllowed: boolean;
  ccProvider?: { id: string } | null;
  invoiceProvider?: { id: string } | null;
}

/** Adds the names by which the account service and the form know the same values. */
export interface PurchaseCountry extends CountryPaymentSettings {
  country_code: string;
  best_currency: string;
  their_currency: string;
  currency_format: string;
  currency_precision: number;
  vat_percent: number;
  vat_percent_family: number;
  exchange_rate: number;
  /** Code of the currency of all prices in a form. It is set when the country becomes the form's location. */
  currency?: string;
  /** Whether a VAT number must be given. Only the country's detail says so. */
  requiresVatNo?: boolean;
}

export const asPurchaseCountry = (country: CountryPaymentSettings): PurchaseCountry => ({
  ...country,
  country_code: country.code,
  best_currency: country.bestCurrency,
  their_currency: country.theirCurrency,
  currency_format: country.currencyFormat,
  currency_precision: country.currencyPrecision,
  vat_percent: country.vatPercent,
  vat_percent_family: country.vatPercentFamily,
  exchange_rate: country.exchangeRate,
});
