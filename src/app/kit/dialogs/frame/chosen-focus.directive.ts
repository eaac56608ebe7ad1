import { Directive, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';

/**
 * A dialog gives its first field the focus once it has opened. Whoever has begun to type elsewhere in it by then stays
 * where they are.
 */
@Directive({ host: { '(focusin)': 'keep()' } })
export class ChosenFocusDirective {
  private readonly dialog = inject(MatDialogRef, { optional: true });

  protected keep(): void {
    const config = this.dialog?._containerInstance._config;
    // With this setting the dialog takes the focus only while it is outside the dialog.
    if (config) config.autoFocus = 'dialog';
  }
}
