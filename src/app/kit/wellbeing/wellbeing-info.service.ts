import { inject, Service } from '@angular/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';

/** Explains the school's rules on playing time to a pupil who has met them. */
@Service()
export class WellbeingInfoService {
  private readonly dialog = inject(DialogService);

  async open(): Promise<void> {
    const { DigitalWellbeingInfoDialogComponent } =
      await import('#app/settings/wellbeing/digital-wellbeing-info-dialog.component');
    this.dialog.open(DigitalWellbeingInfoDialogComponent, {
      width: '640px',
      maxWidth: '95vw',
      autoFocus: 'dialog',
    });
  }
}
