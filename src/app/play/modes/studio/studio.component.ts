/*
 * Starts a Studio game as soon as the page is created and hands it to the page's own ShownGame,
 * through which the template can follow it. The same method serves for every further game, each
 * with fresh settings.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import { studioGamesForSpeed } from '#app/game/stats/user-stats.service';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { GameResultsStudioStatusComponent } from './game-results-studio-status.component';

/** The Studio: one minute of all facts up to 12 × 12, which sets the pupil's speed and status. */
@Component({
  selector: 'qlv-studio',
  imports: [GameResultsStudioStatusComponent, ModePageComponent, TranslateHtmlPipe, TranslatePipe],
  providers: [ShownGame],
  templateUrl: './studio.component.html',
  styleUrl: './studio.component.scss',
})
export class StudioComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);

  /**
   * Missing statistics count as no games played. The lower bound matters once there are more games
   * than needed: if three were required, one game would leave 2, and five would leave 0 instead of
   * -2.
   */
  protected readonly gamesToStatus = computed(() =>
    Math.max(0, studioGamesForSpeed - (this.store.userStats.last10?.length ?? 0)),
  );

  constructor() {
    this.startGame();
  }

  /**
   * The game is set up from the very settings object that is shown with it, so the two can't
   * differ.
   */
  protected startGame(): void {
    const settings = this.gameMaker.createSoloGame('studio');
    this.shown.show(settings, this.play.setupGame(settings));
  }
}
