import { SCHOOL_FORM_KEY } from '#app/core/session/begun-purchases';

/** Under these keys the device keeps what a school is about to order, what it has ordered, and who brought it here. */
export const storageKeys = { form: SCHOOL_FORM_KEY, orders: 'subscription_sc', via: 'marketing_via' } as const;
