import { hasLostAnswer, noteOutcome } from '#app/core/net/clients/answer-of';

/** Nobody knows whether the service made a change: neither its answer nor a look at what is there came through. */
export class UnknownOutcomeError extends Error {
  override readonly name = 'UnknownOutcomeError';

  constructor(cause: unknown) {
    super('It is not known whether the service has done this', { cause });
  }
}

/** Browsers send a request again when its line broke, and the service then refuses what it has done already. */
const CONFLICT = 409;
const statusOf = (failure: unknown) => (failure as { status?: unknown } | null)?.status;

/**
 * Sends a change that must not be made twice, and whose answer may be lost on the way. Where none came, it looks what is
 * there before anybody says that it failed: what is there is success. `action()` tells the user of an
 * `UnknownOutcomeError` in words of its own.
 * @param look finds what the change was to bring about; `undefined` when it isn't there
 */
export async function despiteLostAnswer<T>(send: () => Promise<T>, look: () => Promise<T | undefined>): Promise<T> {
  try {
    return await send();
  } catch (failure) {
    const isLost = hasLostAnswer(failure);
    if (!isLost && statusOf(failure) !== CONFLICT) throw failure;
    const found = await look().catch(() => {
      throw isLost ? new UnknownOutcomeError(failure) : failure;
    });
    if (found === undefined) {
      noteOutcome(failure, false);
      throw failure;
    }
    return found;
  }
}
