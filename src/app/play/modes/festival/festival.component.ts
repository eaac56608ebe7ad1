/*
 * Runs a Festival game for a live stage that was chosen beforehand. The stage is taken once, while
 * the fields are set up; from it come the bots and then the game, which is put into ShownGame
 * while the roster is told to load at the game's end.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { type Observable, of } from 'rxjs';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { PlayService } from '#app/game/engine/play.service';
import type { Bot } from '#app/play/modes/live/bots/bots.service';
import { PlayBotService } from '#app/play/modes/live/bots/play-bot.service';
import { FinalRoster } from '#app/play/modes/live/final-roster';
import { GameResultsTableComponent } from '#app/play/modes/live/game-results-table.component';
import { type LiveStage, takeLiveStage } from '#app/play/modes/live/stages/live-stage';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { routePaths } from '#app/shell/routes/route-paths';

/** The Festival: one minute against everybody who chose the same live stage, and its bots. */
@Component({
  selector: 'qlv-festival',
  imports: [GameResultsTableComponent, ModePageComponent],
  providers: [FinalRoster, ShownGame],
  templateUrl: './festival.component.html',
})
export class FestivalComponent {
  protected readonly shown = inject(ShownGame);
  protected readonly roster = inject(FinalRoster);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly playBots = inject(PlayBotService);

  /**
   * Taken before the constructor's body runs, which relies on it. Without a stage, the bot streams
   * below stay undefined.
   */
  protected readonly stage = takeLiveStage();
  protected inGameBots$?: Observable<Bot[]>;
  protected inGameBotsSimulation$?: Observable<Bot[]>;

  constructor() {
    if (!this.stage) {
      // Replacing the history entry keeps the Back button from returning to a page that has no
      // stage.
      void inject(Router).navigateByUrl(routePaths.play.root, { replaceUrl: true });
      return;
    }
    // Everybody on the stage has the same bots.
    const bots = this.playBots.generateIngameBots(this.stage.timestamp);
    this.inGameBots$ = of(bots);
    // Both streams come from the same array, so the simulation plays the very bots that are
    // listed.
    this.inGameBotsSimulation$ = this.playBots.simulateBots(bots);
    this.startGame(this.stage);
  }

  private startGame(stage: LiveStage): void {
    const settings = this.gameMaker.createMultiplayerGame('festival', stage);
    const game = this.play.setupGame(settings);
    // The roster gets the same game object that is shown. Its loading is handed to what show()
    // returns, since this component does no cleaning up itself.
    this.shown.show(settings, game).add(this.roster.loadAtEnd(game, 'f', stage));
  }
}
