import { HttpErrorResponse } from '@angular/common/http';

const isGone = (failure: unknown) => failure instanceof HttpErrorResponse && failure.status === 404;

/** The `failureKey` of an action that changes a battle or a group: once that is deleted, trying again never helps. */
export const goneKey = (failure: unknown) => (isGone(failure) ? 'competition.gone' : null);

/**
 * Treats a battle that is already deleted as deleted now. A colleague may have done it, or an earlier press whose
 * answer was lost; trying again would never help.
 */
export const unlessGone = (deletion: Promise<unknown>): Promise<unknown> =>
  deletion.catch((failure: unknown) => {
    if (!isGone(failure)) throw failure;
  });
