import type { MatDialogRef } from '@angular/material/dialog';

/** Holds a dialog open while its deletion is on its way: closed early, it could not tell the list of it. */
export async function untilAnswered(dialog: Pick<MatDialogRef<unknown>, 'disableClose'>, call: Promise<unknown>) {
  dialog.disableClose = true;
  await call.finally(() => (dialog.disableClose = false));
}
