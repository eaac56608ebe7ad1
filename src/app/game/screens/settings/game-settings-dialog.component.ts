import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { GameSettingsComponent } from './game-settings.component';

/** The pupil's game settings in a dialog over the running game, where each change shows at once. */
@Component({
  selector: 'qlv-game-settings-dialog',
  imports: [DialogComponent, GameSettingsComponent, TranslatePipe],
  template: `
    <qlv-dialog
      [title]="'userPage.gameSettings.title' | translate"
      [actions]="false"
      [contentStyling]="{ 'max-block-size': 'calc(100 * var(--dvh) - 140px)' }"
    >
      <qlv-game-settings [hideTitle]="true" />
    </qlv-dialog>
  `,
})
export class GameSettingsDialogComponent {}
