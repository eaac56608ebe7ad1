import { Component, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { GameService } from '#app/game/engine/game.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { SoundcheckChartComponent } from './soundcheck-chart.component';

/**
 * Shows the pupil's Soundcheck scores behind "See more" of a mode's page; a press on a point leads to the questions.
 */
@Component({
  selector: 'qlv-soundcheck-history',
  imports: [SoundcheckChartComponent],
  template: `
    @if (shown.hasEnded()) {
      <qlv-soundcheck-chart
        [theme]="ground"
        height="28rem"
        [showDetails]="true"
        [soundCheckGames]="store.soundCheckGames"
        (onClick)="page.showQuestions()"
      />
    }
  `,
})
export class SoundcheckHistoryComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  protected readonly page = inject(ModePageComponent);
  /** The results of a game stand on the theme's colour, which is light in the yellow one. */
  protected readonly ground = inject(GameService).getTheme().yellow ? 'light' : 'dark';
}
