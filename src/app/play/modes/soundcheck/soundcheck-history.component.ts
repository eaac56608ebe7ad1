import { Component, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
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
        theme="dark"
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
}
