/** What was to be changed isn't there any more. `action()` tells the user so. */
export class GoneError extends Error {
  override readonly name = 'GoneError';
  readonly status = 404;
}

/** Whether the service no longer has what was to be changed: trying again never helps then. */
export const isGone = (failure: unknown): boolean => (failure as { status?: unknown } | null)?.status === 404;
