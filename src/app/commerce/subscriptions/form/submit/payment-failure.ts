import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';

export interface PaymentFailure {
  /** Only the payment popup's failures have one. */
  code?: string;
  message?: string;
  /** For the buyer; may be empty. */
  errorDetails: string;
  /** For the support team; empty where the details say it all. */
  technical: string;
}

const inPopup = 'An error occurred while processing your payment. Please try again or contact support.';
const noAnswer = 'No answer came from our service. Please check your internet connection.';

const asText = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(JSON.parse(jsonWithoutSecrets(value) ?? 'null'), null, 2);

export function describeFailure(failure: unknown): PaymentFailure {
  if (typeof failure === 'string') return { message: failure, errorDetails: failure, technical: '' };
  const { code, message, error, status } = (failure ?? {}) as Partial<Pick<PaymentFailure, 'code' | 'message'>> & {
    /** The body of a refusal. */
    error?: { message?: unknown };
    status?: unknown;
  };
  // What there is besides is the browser's own error.
  if (status === 0) return { message, errorDetails: noAnswer, technical: '' };
  const isProviders = !(failure instanceof Error) && code && message;
  const reason = status && typeof error?.message === 'string' ? error.message : message;
  const errorDetails = isProviders ? inPopup : (reason ?? '');
  return { code, message, errorDetails, technical: error || !errorDetails ? asText(error ?? failure) : '' };
}
