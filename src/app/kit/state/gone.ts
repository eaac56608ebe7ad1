/** What was to be changed isn't there any more. `action()` tells the user so. */
export class GoneError extends Error {
  override readonly name = 'GoneError';
  readonly status = 404;
}

/** Whether the service no longer has what was to be changed: trying again never helps then. */
export function isGone(failure: unknown): boolean {
  const status = (failure as { status?: unknown } | null)?.status;
  // The legacy API answers with a code of its own for a group of schools.
  return status === 404 || status === 'groupNotFound';
}
