import type { Phrase } from '#app/core/display/wording';
import { isUnreachable } from '#app/core/net/clients/answer-of';
import { UnknownOutcomeError } from '#app/kit/state/despite-lost-answer';
import { environment } from '#env';

/**
 * The errors that the service sends with a refused order: texts by the name of the field, or `form` for the whole
 * order.
 */
export type OrderErrors = Record<string, unknown> | null | undefined;

const phrase = (key: string): Phrase => ({
  key: `registrationPayment.${key}`,
  params: { email: environment.supportEmail },
});

/** The reason that the service gives for the whole order, or why it didn't answer; null where there is neither. */
function plainReason(errors: NonNullable<OrderErrors>): Phrase | string | null {
  if (errors['form']) return String(errors['form']);
  if (errors['isUnknown']) return { key: 'failure.notKnown' };
  if (errors['status'] === 0) return phrase('noConnection');
  return errors['status'] === 408 ? phrase('timedOut') : null;
}

/** Turns a failed request into the record of errors that the service sends with a refused order. */
export const requestFailure = (error: unknown): OrderErrors => ({
  status: isUnreachable(error) ? 0 : (error as { status?: unknown } | null)?.status,
  isUnknown: error instanceof UnknownOutcomeError,
});

/** The text that says why an account could not be set up. */
export const registrationFailure = (errors: OrderErrors): Phrase | string =>
  (errors && plainReason(errors)) ?? phrase('serverError');

/** The text that says why a plan could not be renewed. If the service objects to several fields, it names them all. */
export function renewalFailure(errors: OrderErrors): Phrase | string {
  if (!errors) return phrase('unknownError');
  const reason = plainReason(errors);
  if (reason) return reason;
  // The service words its texts for schools, such as "Teacher's name is missing."
  const texts = Object.values(errors)
    .flat()
    .filter((text) => typeof text === 'string');
  return texts.map((text) => text.replace("Teacher's", '')).join('') || phrase('unknownError');
}
