import { Component, DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { auditTime } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { extraTables } from '#app/game/stats/facts/question-cache';
import { StatsService } from '#app/game/stats/stats.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { FinalRoster } from '#app/play/modes/live/final-roster';
import { GameResultsTableComponent } from '#app/play/modes/live/game-results-table.component';
import { type LiveStage, takeLiveStage } from '#app/play/modes/live/stages/live-stage';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { routePaths } from '#app/shell/routes/route-paths';
import { arenaTables } from './arena-tables';

/**
 * How long the game waits for the pupil's answer times, as the others don't wait. Without them it goes by the tables
 * alone.
 */
const patienceMs = 1500;
/**
 * How often the scores beside the game move. A class answers dozens of times a second, and the frames between belong to
 * the keys.
 */
const climbEveryMs = 500;

/** The Arena: one minute against the class, the school or the family, each on their own weakest facts. */
@Component({
  selector: 'qlv-arena',
  imports: [GameResultsTableComponent, ModePageComponent],
  providers: [FinalRoster, ShownGame],
  template: `
    <qlv-mode-page resultsText="PLAY.gameModeTitle.arena" detailsText="COMMON.leaderboard" [users$]="users$">
      @if (shown.hasEnded()) {
        <qlv-game-results-table gameType="a" [roster]="roster.players" [user]="shown.results()" />
      }
    </qlv-mode-page>
  `,
})
export class ArenaComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  protected readonly roster = inject(FinalRoster);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly stats = inject(StatsService);
  private readonly userStats = inject(UserStatsService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly stage = takeLiveStage();
  protected readonly users$ = this.stage?.users$.pipe(auditTime(climbEveryMs));
  /** How many games have been put together so far; the latest has the highest number. */
  private builds = 0;
  private shownBuild = 0;

  constructor() {
    if (!this.stage) {
      void inject(Router).navigateByUrl(routePaths.play.root, { replaceUrl: true });
      return;
    }
    void this.setArenaGame(this.stage);
    this.refresh(this.stage).catch((reason) => console.warn('The game keeps the tables that were known', reason));
  }

  private async refresh(stage: LiveStage): Promise<void> {
    const { user } = this.store;
    if (!user) return;
    await this.userStats.updateScheduledTables(user);
    await answerOf(this.userStats.getHeatmap(user.id));
    await this.setArenaGame(stage);
  }

  /** Puts a game together and shows it. It takes the place of the one before only until a first question is asked. */
  private async setArenaGame(stage: LiveStage): Promise<void> {
    const build = ++this.builds;
    const tables = arenaTables(this.store, stage.band$.value);
    const asked = this.userStats.getLiveQuestionCache(this.store.user?.id ?? 0);
    const cache = await withTimeout(asked, 'answer times', patienceMs).catch(() => null);
    const hasBegun = this.shownBuild && this.shown.stage()?.stage !== 'countdown';
    if (this.destroyRef.destroyed || hasBegun || build < this.shownBuild) return;
    this.shownBuild = build;

    // Without answer times all facts would count as unanswered, and only those of the first table be asked.
    const matrix = cache && this.stats.createMatrixForHeatmapDay(cache, [], extraTables);
    const weakestFacts = this.userStats.lowestHeatmapTableFacts(tables, matrix);
    const settings = this.gameMaker.createMultiplayerGame('arena', stage, { tables, weakestFacts });
    const game = this.play.setupGame(settings);
    this.shown.show(settings, game).add(this.roster.loadAtEnd(game, 'a', stage));
  }
}
