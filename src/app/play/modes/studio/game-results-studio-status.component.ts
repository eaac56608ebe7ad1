/*
 * Puts a trophy and two figures under a finished Studio game. They have two sources: the average
 * score comes from the games handed in, while the trophy and the time come from the speed in the
 * store's statistics. The parent therefore has to pass the games that belong to those statistics,
 * or the figures describe different games.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { StudioGameEntry } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { mean } from '#app/game/stats/facts/question-cache';
import { VorlStatusService } from '#app/game/stats/vorl-status.service';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { ToFixedPipe } from '#app/kit/pipes/to-fixed.pipe';
import { ResultFigureComponent } from '#app/play/modes/page/result-figure.component';

/** Shows the status to which the last ten Studio games have brought the pupil, the one just played among them. */
@Component({
  selector: 'qlv-game-results-studio-status',
  imports: [LoadExternallyPipe, ResultFigureComponent, ToFixedPipe, TranslatePipe],
  template: `
    <img [src]="'/assets/images/Trophy/' + status().icon | loadExternally" alt="" width="160" height="160" />
    <div class="figures">
      <qlv-result-figure
        [value]="avg()"
        [label]="'qlvSoundcheckPage.averageScore' | translate"
        [note]="'PLAY.gameResults.fromLast' | translate"
      />
      <qlv-result-figure
        [value]="store.userStats.vorlSpeed | toFixed: 2"
        [label]="'COMMON.avgTime' | translate"
        [note]="'PLAY.gameResults.fromLast' | translate"
      >
        <small>{{ 'PLAY.gameResults.sec' | translate }}</small>
      </qlv-result-figure>
    </div>
  `,
  styleUrl: './game-results-studio-status.component.scss',
})
export class GameResultsStudioStatusComponent {
  protected readonly store = inject(AppStore);
  private readonly statuses = inject(VorlStatusService);

  readonly games = input<readonly StudioGameEntry[]>([]);

  protected readonly status = computed(() => this.statuses.getStatus(this.store.userStats.vorlSpeed));
  /**
   * Rounded to a whole score: 20 and 25 have a mean of 22.5 and show as 23. Without games the text
   * is empty, so that no score is claimed and `mean` isn't called on an empty list.
   */
  protected readonly avg = computed(() => {
    const games = this.games();
    return games.length ? String(Math.round(mean(games.map(({ score }) => score)))) : '';
  });
}
