import { HttpErrorResponse } from '@angular/common/http';

/**
 * Treats a battle that is already deleted as deleted now. A colleague may have done it, or an earlier press whose
 * answer was lost; trying again would never help.
 */
export const unlessGone = (deletion: Promise<unknown>): Promise<unknown> =>
  deletion.catch((failure: unknown) => {
    if (!(failure instanceof HttpErrorResponse && failure.status === 404)) throw failure;
  });
