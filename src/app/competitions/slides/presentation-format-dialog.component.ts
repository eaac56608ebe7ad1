/*
 * Opens a small dialog with two buttons and turns the click into a promise. Each button closes the
 * dialog with its own literal, 'powerpoint' or 'web', which afterClosed() then emits to the
 * waiting caller. A dialog closed without a button gives undefined.
 */
import { Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import type { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';

type PresentationFormat = 'powerpoint' | 'web';

/** Asks whether a presentation is to be downloaded or shown on the screen. */
@Component({
  selector: 'qlv-presentation-format-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="'competition.selectOption' | translate">
      <div class="stack">
        <dv-button fullWidth [text]="'competition.powerpoint' | translate" (onClick)="dialog.close('powerpoint')" />
        <dv-button fullWidth [text]="'competition.online' | translate" (onClick)="dialog.close('web')" />
      </div>
    </qlv-competitions-dialog>
  `,
})
export class PresentationFormatDialogComponent {
  /**
   * The second type argument limits close() to the two formats; the first is unknown because the
   * component's own instance isn't needed here.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, PresentationFormat>>(MatDialogRef);
}

/**
 * A caller has to check for undefined, which means that no format was chosen.
 */
export function askPresentationFormat(dialog: DialogService): Promise<PresentationFormat | undefined> {
  // The maximum matters in narrow windows: one of 400 pixels gets a dialog of at most 384.
  return firstValueFrom(
    dialog.open(PresentationFormatDialogComponent, { width: '420px', maxWidth: '96vw' }).afterClosed(),
  );
}
