import { computed, inject, resource, type ResourceRef } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';

export type BarredEmails = ResourceRef<string[] | undefined>;

/** The words that mark an address as a private one in the school's country. Call it where you inject. */
export function barredEmailsOf(school: () => SubscriptionSchool): BarredEmails {
  const api = inject(SubscriptionApi);
  const country = computed(() => school().country ?? '');
  return resource({ params: country, loader: ({ params }) => api.barredEmails(params) });
}

/** What the user hasn't typed passes. */
export function personalEmailValidator(list?: readonly string[] | null): ValidatorFn {
  return ({ pristine, value }) => {
    const word = /@(\w+)/.exec(String(value ?? '').toLowerCase())?.[1];
    return !pristine && word && list?.includes(word) ? { personalEmail: 'Personal emails are not allowed' } : null;
  };
}
