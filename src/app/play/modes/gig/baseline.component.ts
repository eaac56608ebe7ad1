import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { GigApi } from '#app/game/stats/gig.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { GameResultsGigInfoComponent } from './game-results-gig-info.component';
import { UnfinishedGigService } from './unfinished-gig.service';

/** The Gig: the monthly check of what a pupil knows. One that was left goes on where it stopped. */
@Component({
  selector: 'qlv-baseline',
  imports: [GameResultsGigInfoComponent, ModePageComponent],
  providers: [ShownGame],
  templateUrl: './baseline.component.html',
})
export class BaselineComponent {
  private readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly gigApi = inject(GigApi);
  private readonly userStats = inject(UserStatsService);
  private readonly unfinished = inject(UnfinishedGigService);
  private readonly destroyRef = inject(DestroyRef);

  /** Correct answers of the gig before this one; null before the first. */
  protected readonly previous = signal<number | null>(null);
  /** Whether the last question is answered, or the time is up. */
  protected readonly isOver = computed(() => ['preEnd', 'end'].includes(this.shown.stage()?.stage ?? ''));

  constructor() {
    void this.startGame();
  }

  protected async startGame(): Promise<void> {
    const user = this.store.user;
    if (!user) return;
    void this.loadPrevious(user.id);
    await this.userStats.updateScheduledTables(user);
    const config = (await this.play.defaultBaseline().catch(() => null)) ?? {};
    const resumed = await this.unfinished.resumeFields(user.id, config).catch((reason) => {
      console.warn('An unfinished gig could not be read', reason);
      return null;
    });
    if (this.destroyRef.destroyed) return;
    // Notes the day for which the minutes of this game count.
    this.play.extractYearMonthDayDate();
    const settings = { ...this.gameMaker.createSoloGame('gig', config), ...resumed };
    this.shown.show(settings, this.play.setupGame(settings));
  }

  /** Loads the gig before this one. That has to happen now: once this gig has ended, it is the service's last one. */
  private async loadPrevious(userId: number): Promise<void> {
    try {
      const gig = await this.gigApi.lastGamelog(userId);
      if (gig) this.previous.set(Number(gig.correct_count));
    } catch (reason) {
      console.warn('The gig before is unknown', reason);
    }
  }
}
