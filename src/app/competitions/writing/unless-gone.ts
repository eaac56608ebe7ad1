import { HttpErrorResponse } from '@angular/common/http';

/** What a colleague, or a press whose answer was lost, has deleted already is deleted: trying again would never help. */
export const unlessGone = (deletion: Promise<unknown>): Promise<unknown> =>
  deletion.catch((failure: unknown) => {
    if (!(failure instanceof HttpErrorResponse && failure.status === 404)) throw failure;
  });
