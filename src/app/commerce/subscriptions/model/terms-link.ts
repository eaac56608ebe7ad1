import { environment } from '#env';

/** The terms of the company that sells in a country, by its two-letter code; without one those of the British company. */
export const termsLinkOf = (countryCode = ''): string =>
  ['AU', 'NZ'].includes(countryCode.toUpperCase()) ? environment.ozTncsLink : environment.ukTncsLink;
