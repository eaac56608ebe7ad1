import { inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { goneKey } from '#app/competitions/writing/unless-gone';
import { type Action, action } from '#app/kit/state/action';

/**
 * Saves, then closes the dialog with the result. The dialog can't be closed before that, or its opener would not hear
 * of the change.
 */
export function saveAndClose<Args extends unknown[] = []>(
  save: (...args: Args) => Promise<unknown>,
  resultOf: (...args: Args) => unknown = () => true,
): Action<Args> {
  const dialog = inject(MatDialogRef);
  const work = async (...args: Args) => {
    const { disableClose } = dialog;
    dialog.disableClose = true;
    try {
      await save(...args);
    } finally {
      dialog.disableClose = disableClose;
    }
    dialog.close(resultOf(...args));
  };
  return action(work, { failureKey: goneKey });
}
