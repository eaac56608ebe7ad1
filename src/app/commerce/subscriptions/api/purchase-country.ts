/** How the service sells in one country. */
export interface CountryPaymentSettings {
  /** An order sends it as `payment_currency_id`. */
  id: number;
  /** Two letters. */
  code: string;
  /** In English; its text is `country.` and this name. */
  name: string;
  /** The currency in which the country is priced. */
  bestCurrency: string;
  theirCurrency: string;
  currencyFormat: string;
  /** Decimal places. */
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

/** With the names under which the account service and the form know the same figures. */
export interface PurchaseCountry extends CountryPaymentSettings {
  country_code: string;
  best_currency: string;
  their_currency: string;
  currency_format: string;
  currency_precision: number;
  vat_percent: number;
  vat_percent_family: number;
  exchange_rate: number;
  /** In which prices are shown; set when the country becomes a form's location. */
  currency?: string;
  /** Comes with the country's detail. */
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
