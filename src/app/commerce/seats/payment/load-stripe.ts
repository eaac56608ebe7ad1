import type { Stripe, StripeElementLocale, StripeError } from '@stripe/stripe-js';
import { environment } from '#env';
import { loadScript } from '#app/core/platform/load-script';

/** The card provider's client for one of its accounts; none where its library has not come. */
export async function loadStripe(publishableKey: string, locale: string): Promise<Stripe | null> {
  if (!environment.paymentLibraryUrl) return null;
  await loadScript(environment.paymentLibraryUrl);
  return window.Stripe?.(publishableKey, { locale: locale as StripeElementLocale }) ?? null;
}

/** Nobody knows then whether the money was taken. */
export const isAnswerLost = (error?: StripeError): boolean =>
  error?.type === 'api_connection_error' || error?.type === 'api_error';
