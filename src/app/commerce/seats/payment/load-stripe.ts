import type { Stripe, StripeElementLocale, StripeError } from '@stripe/stripe-js';
import { environment } from '#env';
import { loadScript } from '#app/core/platform/load-script';
import type { ProviderAnswer } from '#app/commerce/seats/purchase/payment-progress';
import type { PaymentResponse } from '#app/commerce/seats/purchase/seat-purchase-records';

/** The card provider's client for one of its accounts; none where its library has not come. */
export async function loadStripe(publishableKey: string, locale: string): Promise<Stripe | null> {
  if (!environment.paymentLibraryUrl) return null;
  await loadScript(environment.paymentLibraryUrl);
  return window.Stripe?.(publishableKey, { locale: locale as StripeElementLocale }) ?? null;
}

/** Nobody knows then whether the money was taken. */
export const isAnswerLost = (error?: StripeError): boolean =>
  error?.type === 'api_connection_error' || error?.type === 'api_error';

/** @returns whether the card provider has the money of this session, or collects it; none where it can't tell */
export async function askForMoney(session: PaymentResponse): Promise<Exclude<ProviderAnswer, 'declined'> | null> {
  const { stripeClientSecret: secret, stripePublishableKey: key } = session;
  const stripe = secret && key && (await loadStripe(key, 'auto'));
  const { paymentIntent } = stripe ? await stripe.retrievePaymentIntent(secret) : {};
  if (paymentIntent?.status === 'succeeded') return 'paid';
  return paymentIntent?.status === 'processing' ? 'underway' : null;
}
