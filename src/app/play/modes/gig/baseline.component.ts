import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { GameHolderComponent } from '#app/game/screens/holder/game-holder.component';
import { GameResultsQuestionsComponent } from '#app/game/screens/results/game-results-questions.component';
import { GameScoresComponent } from '#app/game/screens/score-column/game-scores.component';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { type ResultTab, ResultDetailsComponent } from '#app/play/modes/page/result-details.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { GameResultsGigInfoComponent } from './game-results-gig-info.component';
import { UnfinishedGigService } from './unfinished-gig.service';

/** The Gig: the monthly check of what a pupil knows. One that was left goes on where it stopped. */
@Component({
  selector: 'qlv-baseline',
  imports: [
    GameHolderComponent,
    GameResultsGigInfoComponent,
    GameResultsQuestionsComponent,
    GameScoresComponent,
    LoadingComponent,
    ResultDetailsComponent,
  ],
  providers: [ShownGame],
  templateUrl: './baseline.component.html',
})
export class BaselineComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly userStats = inject(UserStatsService);
  private readonly unfinished = inject(UnfinishedGigService);
  private readonly destroyRef = inject(DestroyRef);

  /** The last question is answered, or the time is up; the result is not saved yet. */
  protected readonly isOver = computed(() => ['preEnd', 'end'].includes(this.shown.stage()?.stage ?? ''));
  protected readonly tabs: readonly ResultTab<'info' | 'questions'>[] = [
    { id: 'info', label: 'PLAY.gameResults.gigInfo' },
    { id: 'questions', label: 'PLAY.game.questions' },
  ];
  protected readonly selectedView = signal<'info' | 'questions'>('info');

  constructor() {
    void this.startGame();
  }

  protected async startGame(): Promise<void> {
    const user = this.store.user;
    if (!user) return;
    await this.userStats
      .updateScheduledTables(user)
      .catch((reason) => console.warn('The tables set for the pupil are unknown', reason));
    const config = (await this.play.defaultBaseline().catch(() => null)) ?? {};
    const resumed = await this.unfinished.resumeFields(user.id, config).catch((reason) => {
      console.warn('An unfinished gig could not be read', reason);
      return null;
    });
    if (this.destroyRef.destroyed) return;
    const settings = { ...this.gameMaker.createSoloGame('gig', config), ...resumed };
    this.shown.show(settings, this.play.setupGame(settings));
  }
}
