/*
 * Fills the tables behind prices: countries, discount codes and one campaign. Countries and
 * discounts work alike, with common defaults first and the row's own fields spread over them, so a
 * row names only what differs. Countries have fixed ids, while discounts take the next free one
 * from the world.
 */
import { type Country, countryTable } from '#local/commerce/countries';
import { type Discount, discountTable } from '#local/commerce/discounts';
import { dayText, today } from '#local/commerce/holdings';
import { viaCodeTable } from '#local/user/commerce/marketing';
import type { World } from '#local/world/world';

/** `rate` is in pounds for one unit of the currency, `tax` in per cent. */
type Row = [id: number, code: string, name: string, currency: string, rate: number, tax: number, Partial<Country>?];

const states = ['New South Wales', 'Queensland', 'South Australia', 'Tasmania', 'Victoria', 'Western Australia'];
/** The provider whose browser library opens a popup. */
const popup = { ccProviderB2B: 'fastspring', ccProviderFamily: 'fastspring' };
/**
 * A rate of 0.7666 makes 100 US dollars worth 76.66 pounds. The last part of a row holds its
 * exceptions and may be missing.
 */
const countries: Row[] = [
  [235, 'GB', 'United Kingdom', 'GBP', 1, 20, { aliases: ['UK', 'Great Britain', 'England', 'Scotland', 'Wales'] }],
  [236, 'US', 'United States', 'USD', 0.7666, 0, { ...popup, aliases: ['USA', 'America'] }],
  [106, 'IE', 'Ireland', 'EUR', 0.9054, 23, { requiresVatNumberB2B: true, aliases: ['Éire'] }],
  [111, 'JP', 'Japan', 'JPY', 0.0069, 0, { currencyPrecision: 0 }],
  [14, 'AU', 'Australia', 'AUD', 0.52, 10, { invProviderB2B: 'xero', regions: states }],
  [159, 'NZ', 'New Zealand', 'NZD', 0.47, 15, { invProviderB2B: 'xero', aliases: ['Aotearoa'] }],
  [234, 'AE', 'United Arab Emirates', 'AED', 0.2087, 5, { ccProviderB2B: null, aliases: ['UAE'] }],
  [40, 'CA', 'Canada', 'CAD', 0.56, 5, { invProviderB2B: null }],
  [76, 'FR', 'France', 'EUR', 0.9054, 20],
  [83, 'DE', 'Germany', 'EUR', 0.9054, 19, { aliases: ['Deutschland'] }],
  [209, 'ES', 'Spain', 'EUR', 0.9054, 21, { aliases: ['España'] }],
  [58, 'CW', 'Curaçao', 'USD', 0.7666, 0, { ...popup, aliases: ['Dutch Caribbean'] }],
  [55, 'CI', "Cote d'Ivoire", 'EUR', 0.9054, 18, { aliases: ["Côte d'Ivoire", 'Ivory Coast'] }],
  [29, 'BA', 'Bosnia and Herzegovina', 'EUR', 0.9054, 17],
  [10, 'AQ', 'Antarctica', 'GBP', 1, 0, { purchaseAllowed: false, trialAllowed: false }],
];

/** Adds the countries where the service sells, discount codes that anybody may use, and a marketing campaign. */
export function seed(world: World): void {
  // The spread of own has to stay last. That is how Japan gets a precision of 0 instead of 2, and
  // how a null provider replaces the default one. A row without exceptions spreads undefined,
  // which adds nothing.
  for (const [id, code, name, currency, exchangeRate, tax, own] of countries) {
    countryTable(world).set(id, {
      id,
      code,
      name,
      exchangeRate,
      vatPercent: tax,
      vatPercentFamily: tax,
      bestCurrency: currency,
      theirCurrency: currency,
      currencyFormat: '%s',
      currencyPrecision: 2,
      ccProviderB2B: 'stripe',
      ccProviderFamily: 'stripe',
      invProviderB2B: 'freeagent',
      reverseChargeB2B: false,
      requiresVatNumberB2B: false,
      purchaseAllowed: true,
      trialAllowed: true,
      ...own,
    });
  }

  // Taken from the world's day, so that LASTYEAR has run out whenever the seed runs.
  const yesterday = dayText(today(world).subtract(1, 'day'));
  // Besides two percentages and an amount in pounds, the list covers a code that has expired and
  // one that is used up.
  const discounts: (Pick<Discount, 'code' | 'desc'> & Partial<Discount>)[] = [
    { code: 'SAVE10', desc: '10% off this order', percent: 10 },
    { code: 'FREEYEAR', desc: 'This order is on us', percent: 100 },
    { code: 'TWOPOUNDS', desc: '£2 off a family or tutor plan', pounds: 2 },
    { code: 'LASTYEAR', desc: '20% off this order', percent: 20, expiry: yesterday },
    { code: 'ALLGONE', desc: '50% off this order', percent: 50, usesLeft: 0 },
  ];
  for (const discount of discounts) {
    const id = world.nextId();
    // The default of 1000 uses comes before the spread, so ALLGONE keeps its 0.
    discountTable(world).set(id, { id, usesLeft: 1000, ...discount });
  }
  viaCodeTable(world).set(1, { id: 1, code: 'maths-fair', description: 'Leaflets at the maths fair', count: 14 });
}
