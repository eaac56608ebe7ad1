/*
 * Prepares a solo game from the pupil's scheduled tables and slowest facts, then shows it.
 * startGame() refreshes the tables, reads the answer times and builds the matrix from which the
 * weakest facts are picked; the same matrix is kept for the progress table. The heatmap is loaded
 * apart from this, once on opening and again after each save.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { TapTooltipService } from '#app/game/screens/background/tap-tooltip.service';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { extraTables } from '#app/game/stats/facts/question-cache';
import { StatsService } from '#app/game/stats/stats.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { GameResultsGarageProgressComponent } from './game-results-garage-progress.component';

/** The Garage: practice of the facts that the pupil answers most slowly. */
@Component({
  selector: 'qlv-garage',
  imports: [GameResultsGarageProgressComponent, ModePageComponent],
  providers: [ShownGame],
  templateUrl: './garage.component.html',
})
export class GarageComponent {
  private readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly stats = inject(StatsService);
  private readonly userStats = inject(UserStatsService);
  private readonly destroyRef = inject(DestroyRef);

  /** The pupil's answer times from before the game. */
  protected readonly matrix = signal<HeatmapMatrix | null>(null);

  constructor() {
    inject(VoiceListenerService).isSpeechSupportedInit();
    const tooltips = inject(TapTooltipService);
    tooltips.init();
    // The hints were switched on for this page, so they are switched off when it goes. A failure
    // is logged, as nobody waits for the promise.
    this.destroyRef.onDestroy(() => {
      tooltips.disable().catch((reason) => console.warn('Hints stay on for the next game', reason));
    });
    // Offline, this first load is left out, but the game is still prepared.
    if (!this.store.offline) this.loadHeatmap(false);
    void this.startGame();
  }

  protected async startGame(): Promise<void> {
    const user = this.store.user;
    if (!user) return;
    await this.userStats.updateScheduledTables(user);
    // Notes the day for which the minutes of this game count.
    this.play.extractYearMonthDayDate();
    const cache = await this.userStats.getLiveQuestionCache(user.id);
    // The pupil may have left during the waits above; going on would set up a game for a page that
    // no longer exists.
    if (this.destroyRef.destroyed) return;
    // Read after the update above has finished, so that the game doesn't go by an earlier
    // schedule.
    const tables = this.store.userStats.scheduledTables;
    // A missing cache counts as an empty one, so a pupil without stored times still gets a matrix
    // and a game.
    const matrix = this.stats.createMatrixForHeatmapDay(cache ?? {}, [], extraTables);
    const weakestFacts = this.userStats.lowestHeatmapTableFacts(tables, matrix);
    const settings = this.gameMaker.createSoloGame('garage', { tables, weakestFacts });
    // Set once per game and left alone when the game is saved, so the results can compare with the
    // state before it.
    this.matrix.set(matrix);
    this.shown
      .show(settings, this.play.setupGame(settings))
      .add(this.play.gameSaved$.subscribe(() => this.loadHeatmap(true)));
  }

  /** Loads the heatmap for the screens that show it; the game itself goes by the answer times. */
  private loadHeatmap(force: boolean): void {
    const userId = this.store.user?.id;
    if (!userId) return;
    // The value isn't used here; subscribing sets off the load. The error handler keeps a failure
    // from surfacing as an unhandled error, and the game goes on.
    this.userStats
      .getHeatmap(userId, force)
      .subscribe({ error: (reason) => console.warn('Heat map not loaded', reason) });
  }
}
