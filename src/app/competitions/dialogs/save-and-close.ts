import { inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { goneKey } from '#app/competitions/writing/unless-gone';
import { type Action, action } from '#app/kit/state/action';

/**
 * Saves, then closes the dialog with the result. The dialog can't be closed before that, or its opener would not hear
 * of the change. If the opener gives a function `saved` in the dialog's data, the dialog waits for it too, so that the
 * page behind it shows the change by then.
 */
export function saveAndClose<Args extends unknown[] = []>(
  save: (...args: Args) => Promise<unknown>,
  resultOf: (...args: Args) => unknown = () => true,
): Action<Args> {
  const dialog = inject(MatDialogRef);
  const data = inject<{ saved?: () => Promise<void> } | null>(MAT_DIALOG_DATA);
  const work = async (...args: Args) => {
    const { disableClose } = dialog;
    dialog.disableClose = true;
    try {
      await save(...args);
      await data?.saved?.();
    } finally {
      dialog.disableClose = disableClose;
    }
    dialog.close(resultOf(...args));
  };
  return action(work, { failureKey: goneKey });
}
