import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';

export interface PaymentFailure {
  /** Only the payment popup's failures have one. */
  code?: string;
  message?: string;
  /** For the buyer; may be empty. */
  errorDetails: string;
  /** For the support team; empty where the details say it all. */
  technical: string;
  /** No answer came, which is no word about the payment. */
  isUnanswered?: boolean;
}

export class UnansweredError extends Error {}

const statusOf = (error: unknown) => Number((error as { status?: unknown } | null)?.status ?? 0);

/** The service has answered, if only that something is wrong with it. */
export const isAnswered = (error: unknown): boolean => statusOf(error) > 0;

/** The service has looked at the order, and doesn't take it. */
export const isRefusal = (error: unknown): boolean => statusOf(error) >= 400 && statusOf(error) < 500;

const inPopup = 'An error occurred while processing your payment. Please try again or contact support.';

const asText = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(JSON.parse(jsonWithoutSecrets(value) ?? 'null'), null, 2);

export function describeFailure(failure: unknown): PaymentFailure {
  if (typeof failure === 'string') return { message: failure, errorDetails: failure, technical: '' };
  const { code, message, error, status } = (failure ?? {}) as Partial<Pick<PaymentFailure, 'code' | 'message'>> & {
    /** The body of a refusal. */
    error?: { message?: unknown };
    status?: unknown;
  };
  if (failure instanceof UnansweredError) return { message, errorDetails: message!, technical: '', isUnanswered: true };
  const isProviders = !(failure instanceof Error) && code && message;
  const reason = status && typeof error?.message === 'string' ? error.message : message;
  const errorDetails = isProviders ? inPopup : (reason ?? '');
  return { code, message, errorDetails, technical: error || !errorDetails ? asText(error ?? failure) : '' };
}
