/*
 * Lets the user pick between a full-colour and a reduced poster before it is made. The radio group
 * writes the choice into a signal, and the download button closes the dialog with that signal's
 * value. Nothing is printed here: whoever opened the dialog waits for its result and acts on it.
 */
import { Component, inject, signal } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import type { PosterColour } from './competition-poster.service';

/** Asks for the poster's colour. Closes with it, or with nothing. */
@Component({
  selector: 'qlv-competition-poster-color-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvRadioGroupComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="'competition.posterOptions' | translate" [actions]="true">
      <section class="paper">
        <h3>{{ 'competition.posterColour' | translate }}</h3>
        <dv-radio-group
          [ariaLabel]="'competition.posterColour' | translate"
          [options]="[
            { value: 'full', label: ('ruzaCertificates.fullColour' | translate) },
            { value: 'bw', label: ('ruzaCertificates.reducedColour' | translate) },
          ]"
          [(value)]="colorType"
        />
      </section>
      <dv-button actions variant="secondary" [text]="'COMMON.cancel' | translate" (onClick)="dialog.close()" />
      <dv-button actions [text]="'COMMON.download' | translate" (onClick)="dialog.close(colorType())" />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionPosterColorDialogComponent {
  /**
   * The second type argument is the result, so `close` accepts a poster colour or nothing, and the
   * opener can tell a cancelled dialog by the missing value.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, PosterColour>>(MatDialogRef);
  /**
   * Starts at full colour, so pressing download at once gives a valid result. If it held
   * undefined, download would close the dialog just as cancel does.
   */
  protected readonly colorType = signal<PosterColour | undefined>('full');
}
