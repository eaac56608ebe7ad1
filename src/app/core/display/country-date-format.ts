const monthFirstCountries = ['Philippines', 'Canada', 'United States', 'Palau', 'Panama'];

const monthFirstFormats: Record<string, string> = {
  'hh:mm DD/MM/YY': 'hh:mm MM/DD/YY',
  'HH:mm DD/MM/YY': 'HH:mm MM/DD/YY',
  'DD/MM/YYYY': 'MM/DD/YYYY',
  // With the whole year: "Sep 3 26" would be hard to read.
  'D MMM YY': 'MMM D YYYY',
};

export class CountryDateFormat {
  /** Puts the month first for American English in the countries that write it so. */
  static formatByCountry(
    format: string,
    country: string | null | undefined,
    locale: string | null | undefined,
  ): string {
    const monthFirst = locale === 'en-US' && monthFirstCountries.includes(country ?? '');
    return (monthFirst && monthFirstFormats[format]) || format;
  }
}
