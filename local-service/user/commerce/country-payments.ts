/*
 * Lets the staff change how a country pays. Every field of the body must pass its check before
 * anything is written, so a refused call leaves the country as it was.
 */
import { countries, type Country, countryOf, paymentSettings } from '#local/commerce/countries';
import { type Call, type Calls, refusal, staff } from '#local/http/calls';

type Check = (value: unknown) => boolean;
/**
 * Null passes besides the listed choices, which lets a setting be cleared.
 */
const oneOf =
  (...choices: unknown[]): Check =>
  (value) =>
    value === null || choices.includes(value);
/**
 * Both ends count, so 0 and 100 pass; null, NaN and the text "20" do not.
 */
const percent: Check = (value) => typeof value === 'number' && value >= 0 && value <= 100;
const card = oneOf('stripe', 'fastspring');
/**
 * This is also the list of fields that may be changed: one without a check here is refused.
 */
const checks: Partial<Record<keyof Country, Check>> = {
  ccProviderB2B: card,
  ccProviderFamily: card,
  invProviderB2B: oneOf('freeagent', 'xero'),
  vatPercent: percent,
  vatPercentFamily: percent,
  reverseChargeB2B: oneOf(true, false),
  requiresVatNumberB2B: oneOf(true, false),
  bestCurrency: (value) => typeof value === 'string',
};

/** The exchange rate, decimals and format of a currency, taken from another country that has it. */
function moneyIn({ world }: Call, bestCurrency: unknown) {
  const known = countries(world).find((country) => country.bestCurrency === bestCurrency);
  if (!known) throw refusal('invalidData', 'We have no exchange rate for that currency.');
  const { exchangeRate, currencyPrecision, currencyFormat } = known;
  return { exchangeRate, currencyPrecision, currencyFormat };
}

export const countryPayments: Calls = {
  'PATCH location/payment-config/:code': staff((call: Call<Partial<Country>>) => {
    const country = countryOf(call.world, call.params['code']);
    for (const [field, value] of Object.entries(call.body)) {
      if (!checks[field as keyof Country]?.(value)) {
        throw refusal('invalidData', `${country.name} can't have that value.`);
      }
    }
    // The money fields are merged last, so a new currency brings its matching rate and format
    // along.
    const money = 'bestCurrency' in call.body ? moneyIn(call, call.body.bestCurrency) : {};
    return paymentSettings(Object.assign(country, call.body, money));
  }),
};
