import { isUnreachable } from '#app/core/net/clients/answer-of';

/** Nobody knows whether the service made a change: neither its answer nor a look at what is there came through. */
export class UnknownOutcomeError extends Error {
  override readonly name = 'UnknownOutcomeError';

  constructor(cause: unknown) {
    super('It is not known whether the service has done this', { cause });
  }
}

/** Browsers send a request again when its line broke, and the service then refuses what it has done already. */
const CONFLICT = 409;
/** A gateway answers with these when it hears nothing from the service behind it. */
const gatewayAnswers: readonly unknown[] = [502, 504];
const statusOf = (failure: unknown) => (failure as { status?: unknown } | null)?.status;

/**
 * Sends a change whose answer may be lost on the way. Where none came, it looks what is there before anybody says that
 * it failed: what is there is success. `action()` tells the user of an `UnknownOutcomeError` in words of its own.
 * @param look finds what the change was to bring about; `undefined` when it isn't there
 */
export async function despiteLostAnswer<T>(send: () => Promise<T>, look: () => Promise<T | undefined>): Promise<T> {
  try {
    return await send();
  } catch (failure) {
    const isLost = isUnreachable(failure) || gatewayAnswers.includes(statusOf(failure));
    if (!isLost && statusOf(failure) !== CONFLICT) throw failure;
    const found = await look().catch(() => {
      throw isLost ? new UnknownOutcomeError(failure) : failure;
    });
    if (found === undefined) throw failure;
    return found;
  }
}

/**
 * Sends a change that may safely be made twice, such as a switch or a new name. If its answer is lost, it is sent once
 * more, so that nobody hears of a failure when the service has made the change.
 */
export async function againIfLost<T>(send: () => Promise<T>): Promise<T> {
  try {
    return await send();
  } catch (failure) {
    if (statusOf(failure) !== 0 && !gatewayAnswers.includes(statusOf(failure))) throw failure;
    return send();
  }
}
