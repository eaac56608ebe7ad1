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
 * @returns "paid" if the provider has the money of this session, "underway" if it is collecting it; null if it can't
 * tell
 */
export async function askForMoney(session: PaymentResponse): Promise<Exclude<ProviderAnswer, 'declined'> | null> {
  const { stripeClientSecret: secret, stripePublishableKey: key } = session;
  const stripe = secret && key && (await loadStripe(key, 'auto'));
  const { paymentIntent } = stripe ? await stripe.retrievePaymentIntent(secret) : {};
  if (paymentIntent?.status === 'succeeded') return 'paid';
  return paymentIntent?.status === 'processing' ? 'underway' : null;
}
