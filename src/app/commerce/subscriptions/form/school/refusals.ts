/*
 * Builds the warnings with which the country step refuses to go on: a fixed title, and a text that
 * may name the country.
 */
import type { Phrase } from '#app/core/display/wording';

const warning = (key: string, country?: string): Record<'title' | 'message', Phrase> => ({
  title: { key: 'COMMON.error' },
  message: { key, params: { country } },
});

export const countryUnknown = warning('subscriptionRenew.countryNotSet');

export const notSoldTo = (country: string) => warning('subscriptionOverview.notSoldTo', country);

export const noTrialsIn = (country: string) => warning('subscriptionRenew.noTrialsIn', country);
