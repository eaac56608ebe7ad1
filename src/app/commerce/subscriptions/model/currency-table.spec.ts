/*
 * Checks that the currency table covers the same countries as the texts, and that four sample
 * countries get the expected currency, decimals and tax.
 */
import countryTexts from '#texts/country.json';
import { CurrencyTable } from './currency-table';

describe('the currency table', () => {
  const { rates, countries } = new CurrencyTable();

  it('knows exactly the countries that have a name in the texts', () => {
    expect(Object.keys(countries).sort()).toEqual(Object.keys(countryTexts).sort());
  });

  it.each([
    ['United Kingdom', 'GBP', 2, 20],
    ['Japan', 'JPY', 0, 0],
    ['Greece', 'EUR', 2, 0],
    ["Cote d'Ivoire", 'XOF', 0, 20],
  ])('prices %s in %s', (name, currency, decimals, vat) => {
    expect(countries[name]).toEqual({ currency, vat });
    // A missing rate gives undefined here, so the check fails without throwing.
    expect(rates.find(({ value }) => value === currency)?.data_precision).toBe(decimals);
  });
});
