import { computed, inject, resource, type ResourceRef } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';

export type BarredEmails = ResourceRef<string[] | undefined>;

/** Loads the words that mark an address as a private one in the school's country. Call it in an injection context. */
export function barredEmailsOf(school: () => SubscriptionSchool): BarredEmails {
  const api = inject(SubscriptionApi);
  const country = computed(() => school().country ?? '');
  return resource({ params: country, loader: ({ params }) => api.barredEmails(params) });
}

/** Refuses private addresses. It judges only what the user has typed, not what was filled in beforehand. */
export function personalEmailValidator(list?: readonly string[] | null): ValidatorFn {
  return ({ pristine, value }) => {
    const word = /@(\w+)/.exec(String(value ?? '').toLowerCase())?.[1];
    return !pristine && word && list?.includes(word) ? { personalEmail: 'Personal emails are not allowed' } : null;
  };
}
