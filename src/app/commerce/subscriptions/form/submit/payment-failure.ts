import type { Phrase, Wording } from '#app/core/display/wording';
import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';

export interface PaymentFailure {
  /** The provider's code; only failures in the payment popup have one. */
  code?: string;
  message?: string;
  /** Text for the buyer, which may be empty. */
  errorDetails: Wording;
  /** Text for the support team; empty if `errorDetails` says everything. */
  technical: string;
  /** True if no answer came, so that the order or payment may have succeeded. */
  isUnanswered?: boolean;
}

export class UnansweredError extends Error {
  constructor(readonly text: Phrase) {
    super(text.key);
  }
}

const statusOf = (error: unknown) => Number((error as { status?: unknown } | null)?.status ?? 0);

/** Whether the service has answered at all, if only with an error. */
export const isAnswered = (error: unknown): boolean => statusOf(error) > 0;

/** Whether the service has looked at the order and refused it. */
export const isOrderRefused = (error: unknown): boolean => statusOf(error) >= 400 && statusOf(error) < 500;

const inPopup: Phrase = { key: 'subscriptionSummary.popup.failed' };

/** Texts for the codes with which our own calls of the popup fail. */
const popupTexts: Partial<Record<string, string>> = {
  CHECKOUT_LAUNCH_ERROR: 'subscriptionSummary.popup.notOpened',
  FASTSPRING_NOT_LOADED: 'subscriptionSummary.popup.notLoaded',
  SCRIPT_LOAD_ERROR: 'subscriptionSummary.popup.scriptNotLoaded',
  SECURE_PAYLOAD_ERROR: 'subscriptionSummary.popup.notSecured',
};

const technicalText = (value: unknown): string =>
  typeof value === 'string' ? value : JSON.stringify(JSON.parse(jsonWithoutSecrets(value) ?? 'null'), null, 2);

export function describeFailure(failure: unknown): PaymentFailure {
  if (typeof failure === 'string') return { message: failure, errorDetails: failure, technical: '' };
  const { code, message, error, status } = (failure ?? {}) as Partial<Pick<PaymentFailure, 'code' | 'message'>> & {
    /** The body of the service's refusal. */
    error?: { message?: unknown };
    status?: unknown;
  };
  if (failure instanceof UnansweredError) {
    return { message, errorDetails: failure.text, technical: '', isUnanswered: true };
  }
  const isProviders = !(failure instanceof Error) && code && message;
  const reason = status && typeof error?.message === 'string' ? error.message : message;
  const key = popupTexts[code ?? ''];
  const errorDetails = key ? { key } : isProviders ? inPopup : (reason ?? '');
  return { code, message, errorDetails, technical: error || !errorDetails ? technicalText(error ?? failure) : '' };
}
