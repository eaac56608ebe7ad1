import type { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { CountryVatEntry } from '#app/commerce/subscriptions/api/family-subscription.api';

/**
 * Countries in which the older plans can't be renewed, by their ids in the service's table. The local service knows
 * only one of them: 10, Antarctica.
 */
export const bannedRenewalCountryIds: readonly number[] = [
  2, 3, 5, 6, 10, 15, 20, 26, 31, 44, 48, 53, 64, 73, 108, 114, 115, 117, 118, 119, 120, 141, 143, 145, 150, 161, 172,
  173, 179, 181, 194, 196, 218, 219, 226, 227, 231, 232, 233, 237, 238, 241,
];
/** Ids of the countries in which no new family may sign up for the older plans: those above and one more. */
export const bannedFamilyCountryIds: readonly number[] = [...bannedRenewalCountryIds, 248];

interface RegistrationCountryOption {
  /** English name of the country. */
  value: string;
  translatedText: string;
}

const homeCountry = 'United Kingdom';

/** The countries by translated name, the home country first. */
export async function countryOptions(
  countries: Record<string, CountryVatEntry>,
  translate: TranslateService,
): Promise<RegistrationCountryOption[]> {
  const names = Object.keys(countries);
  const keyOf = (name: string) => `country.${name}`;
  const texts: Record<string, string> = names.length ? await firstValueFrom(translate.get(names.map(keyOf))) : {};
  const rank = ({ value, translatedText }: RegistrationCountryOption) => (value === homeCountry ? '' : translatedText);
  return names
    .map((value) => ({ value, translatedText: texts[keyOf(value)] }))
    .sort((a, b) => (rank(a) < rank(b) ? -1 : 1));
}
