import { Component, computed, DestroyRef, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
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
  private readonly userStats = inject(UserStatsService);
  private readonly unfinished = inject(UnfinishedGigService);
  private readonly destroyRef = inject(DestroyRef);

  /** The last question is answered, or the time is up; the result is not saved yet. */
  protected readonly isOver = computed(() => ['preEnd', 'end'].includes(this.shown.stage()?.stage ?? ''));

  constructor() {
    void this.startGame();
  }

  protected async startGame(): Promise<void> {
    const user = this.store.user;
    if (!user) return;
    await this.userStats.updateScheduledTables(user);
    const config = (await this.play.defaultBaseline().catch(() => null)) ?? {};
    const resumed = await this.unfinished.resumeFields(user.id, config).catch((reason) => {
      console.warn('An unfinished gig could not be read', reason);
      return null;
    });
    if (this.destroyRef.destroyed) return;
    this.play.extractYearMonthDayDate();
    const settings = { ...this.gameMaker.createSoloGame('gig', config), ...resumed };
    this.shown.show(settings, this.play.setupGame(settings));
  }
}
