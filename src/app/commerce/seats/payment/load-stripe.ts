import type { Stripe, StripeElementLocale, StripeError } from '@stripe/stripe-js';
import { environment } from '#env';
import { loadScript } from '#app/core/platform/load-script';
import type { ProviderAnswer } from '#app/commerce/seats/purchase/payment-progress';
import type { PaymentResponse } from '#app/commerce/seats/purchase/seat-purchase-records';

/** Loads the card provider's library for one of its accounts; null if the library could not be loaded. */
export async function loadStripe(publishableKey: string, locale: string): Promise<Stripe | null> {
  if (!environment.paymentLibraryUrl) return null;
  await loadScript(environment.paymentLibraryUrl);
  return window.Stripe?.(publishableKey, { locale: locale as StripeElementLocale }) ?? null;
}

/** Whether the provider's answer was lost, so that nobody knows if the money was taken. */
export const isAnswerLost = (error?: StripeError): boolean =>
  error?.type === 'api_connection_error' || error?.type === 'api_error';

/**
 * Asks the card provider what has become of a payment session. Rejects if the provider can't be asked.
 * @returns "paid" if the provider has the money of this session, "underway" if it is collecting it; null if it has none
 * yet
 */
export async function lookForMoney(session: PaymentResponse): Promise<Exclude<ProviderAnswer, 'declined'> | null> {
  const { stripeClientSecret: secret, stripePublishableKey: key } = session;
  if (!secret || !key) return null;
  const stripe = await loadStripe(key, 'auto');
  const { paymentIntent, error } = (await stripe?.retrievePaymentIntent(secret)) ?? {};
  if (!paymentIntent) throw new Error('The card provider does not tell', { cause: error });
  if (paymentIntent.status === 'succeeded') return 'paid';
  return paymentIntent.status === 'processing' ? 'underway' : null;
}
