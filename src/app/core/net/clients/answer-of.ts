import { firstValueFrom, type Observable, throwIfEmpty } from 'rxjs';

/** A legacy call ends like this without a connection, or when the session is over. */
export class NoAnswerError extends Error {
  override readonly name = 'NoAnswerError';

  constructor() {
    super('The call ended without an answer');
  }
}

/** The first value of a call's stream; rejects where the stream ends empty. */
export function answerOf<T>(call: Observable<T>): Promise<T> {
  return firstValueFrom(call.pipe(throwIfEmpty(() => new NoAnswerError())));
}

/** The call failed for want of a connection, not because the service refused it. */
export const isUnreachable = (failure: unknown): boolean =>
  failure instanceof NoAnswerError || (failure as { status?: unknown } | null)?.status === 0;
