import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslateService } from '@ngx-translate/core';
import { goneKey } from '#app/competitions/writing/unless-gone';
import { type Action, action } from '#app/kit/state/action';

/**
 * An `action()` for saving a battle. When the service refuses the battle, its reason stays in sight while the teacher
 * mends it.
 */
export function saving<Args extends unknown[]>(work: (...args: Args) => Promise<unknown>): Action<Args> {
  const snackBar = inject(MatSnackBar);
  const translate = inject(TranslateService);

  const handleApiError = (error: unknown) => {
    const message: unknown = error instanceof HttpErrorResponse && error.status === 400 && error.error?.message;
    if (message) {
      const text = translate.instant('competitionBuilder.error', { message: String(message) });
      snackBar.open(text, undefined, { duration: 10_000, panelClass: 'error-snackbar' });
    }
    throw error;
  };
  return action((...args: Args) => work(...args).catch(handleApiError), { failureKey: goneKey });
}
