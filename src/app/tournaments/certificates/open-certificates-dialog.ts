import type { DestroyRef } from '@angular/core';
import type { DialogService } from '#app/kit/dialogs/dialog.service';
import type { CertificatesDialogData } from './viru2-certificates-dialog.component';

/**
 * Loads the dialog's code and opens it. Pupils never need this code. If the user has left the screen meanwhile, nothing
 * opens.
 */
export async function openCertificatesDialog(
  dialog: DialogService,
  asker: DestroyRef,
  data: CertificatesDialogData,
): Promise<void> {
  const { Viru2CertificatesDialogComponent } = await import('./viru2-certificates-dialog.component');
  if (asker.destroyed) return;
  dialog.open(Viru2CertificatesDialogComponent, { data, width: '820px', maxWidth: '94vw', autoFocus: 'dialog' });
}
