import { firstValueFrom, Observable, throwIfEmpty } from 'rxjs';

/** Tells that a legacy call has ended without an answer. */
export class NoAnswerError extends Error {
  override readonly name = 'NoAnswerError';

  /** @param isLost false when the service was reached and gave nothing, as when the session is over */
  constructor(readonly isLost = true) {
    super('The call ended without an answer');
  }
}

let isEndingAnswered = false;

/** How a legacy call ends when the service was reached and gave nothing. `answerOf` takes any other end for a lost line. */
export const nothingGiven = new Observable<never>((call) => {
  isEndingAnswered = true;
  call.complete();
  isEndingAnswered = false;
});

/** The answer of a legacy call. Rejects with a `NoAnswerError` when the call ends without one. */
export function answerOf<T>(call: Observable<T>): Promise<T> {
  return firstValueFrom(call.pipe(throwIfEmpty(() => new NoAnswerError(!isEndingAnswered))));
}

/** The answer of a legacy call; null when it ends without one, as it may without a connection. */
export const answerOrNull = <T>(call: Observable<T>): Promise<T | null> => firstValueFrom(call, { defaultValue: null });

/**
 * Whether the service was reached and gave nothing: the session is over, or the key or code from outside that was to
 * begin one.
 */
export const gaveNothing = (failure: unknown): boolean => failure instanceof NoAnswerError && !failure.isLost;

/** Whether a call has failed for want of a connection, and not because the service refused it. */
export const isUnreachable = (failure: unknown): boolean =>
  failure instanceof NoAnswerError ? failure.isLost : (failure as { status?: unknown } | null)?.status === 0;

/**
 * Whether nobody has judged what a call asked, for want of a connection or of a session. Whoever has signed in without a
 * connection has none when it is back.
 */
export const isUnjudged = (failure: unknown): boolean => failure instanceof NoAnswerError || isUnreachable(failure);

/** A gateway answers with these when it hears nothing from the service behind it. */
const gatewayAnswers: readonly unknown[] = [502, 504];

/**
 * Whether the service may have done what a failed call asked, because only its answer is missing. The failure may be
 * the cause of another one, which tells it in words for the screen.
 */
export const hasLostAnswer = (failure: unknown): boolean =>
  isUnreachable(failure) ||
  gatewayAnswers.includes((failure as { status?: unknown } | null)?.status) ||
  (failure instanceof Error && !!failure.cause && hasLostAnswer(failure.cause));

/** Failures of changes that are never repeated, and of which nobody knows whether the service has made them. */
const openOutcomes = new WeakSet<object>();

/** @param isOpen false once somebody has looked, and the change wasn't made */
export function noteOutcome(failure: unknown, isOpen: boolean): void {
  if (typeof failure === 'object' && failure) openOutcomes[isOpen ? 'add' : 'delete'](failure);
}

/** Whether what the failed call asked may have been done all the same, so that trying again may do it twice. */
export function hasOpenOutcome(failure: unknown): boolean {
  if (typeof failure !== 'object' || !failure) return false;
  return openOutcomes.has(failure) || hasOpenOutcome((failure as Error).cause);
}
