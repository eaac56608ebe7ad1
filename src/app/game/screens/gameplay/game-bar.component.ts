import { Component, computed, inject, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { TapTooltipService, TapTooltipState } from '#app/game/screens/background/tap-tooltip.service';
import { GameSettingsDialogComponent } from '#app/game/screens/settings/game-settings-dialog.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The strip above a running game: the way back, settings and sound, and for some organisations an early end. */
@Component({
  selector: 'qlv-game-bar',
  imports: [DvIconComponent, MatTooltip, TranslatePipe],
  templateUrl: './game-bar.component.html',
  styleUrl: './game-bar.component.scss',
  // A press leaves the focus where it is, so that Enter after the next answer doesn't press the same button again.
  host: { '(mousedown)': '$event.preventDefault()' },
})
export class GameBarComponent {
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);
  private readonly tapTooltip = inject(TapTooltipService);

  /** The name of the mode, shown in capitals where there is room. */
  readonly title = input<string>();
  /** Whether the pupil may leave the game and change its settings. */
  readonly showsControls = input(true);
  readonly showSettingsBtn = input(true);
  /** Whether the way back has a text in wide windows. It is then always there. */
  readonly textOnBack = input(false);

  /** Whether questions can be read aloud on this device. */
  readonly speechAvailable = input<boolean>();
  readonly readerOn = input(false);

  readonly toggleQuestionReader = output();
  readonly goBack = output();
  readonly endGameManually = output();

  protected readonly hintsAtSettings = computed(() => this.tapTooltip.state() === TapTooltipState.Settings);
  protected readonly endsEarly = computed(() => environment.endGameButtonOrgIds.includes(Number(this.store.org?.id)));

  protected pressSpeaker(hint: MatTooltip): void {
    if (this.speechAvailable()) {
      this.toggleQuestionReader.emit();
      return;
    }
    // On a touch screen a hint doesn't show by itself.
    hint.show();
    setTimeout(() => hint.hide(), 3000);
  }

  protected openSettings(): void {
    this.tapTooltip.next(TapTooltipState.Settings);
    this.dialog.open(GameSettingsDialogComponent);
  }
}
