import { Component, DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject, filter, type Observable, of } from 'rxjs';
import { type ActiveStage, AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { PlayService } from '#app/game/engine/play.service';
import type { Bot } from '#app/play/modes/live/bots.service';
import { GameResultsTableComponent } from '#app/play/modes/live/game-results-table.component';
import { PlayBotService } from '#app/play/modes/live/play-bot.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { routePaths } from '#app/shell/routes/route-paths';

/** The Festival: one minute against everybody who chose the same live stage, and its bots. */
@Component({
  selector: 'qlv-festival',
  imports: [GameResultsTableComponent, ModePageComponent],
  providers: [ShownGame],
  templateUrl: './festival.component.html',
})
export class FestivalComponent {
  private readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly playBots = inject(PlayBotService);
  private readonly vaultline = inject(VaultlineService);

  protected users$?: Observable<LivePlayer[]>;
  protected inGameBots$?: Observable<Bot[]>;
  protected inGameBotsSimulation$?: Observable<Bot[]>;
  /** The stage's final roster. */
  protected readonly resultUsers$ = new BehaviorSubject<LivePlayer[]>([]);

  constructor() {
    const stage = this.store.activeStage;
    if (!stage) {
      void inject(Router).navigateByUrl(routePaths.play.root);
      return;
    }
    inject(DestroyRef).onDestroy(() => {
      this.store.activeStage = null;
      this.vaultline.disconnect();
    });
    this.users$ = stage.users$ as Observable<LivePlayer[]>;
    // Everybody on the stage has the same ones.
    const bots = this.playBots.generateIngameBots(stage.timestamp);
    this.inGameBots$ = of(bots);
    this.inGameBotsSimulation$ = this.playBots.simulateBots(bots);
    this.startGame(stage);
  }

  private startGame(stage: ActiveStage): void {
    const settings = this.gameMaker.createMultiplayerGame('festival', stage);
    const game = this.play.setupGame(settings);
    this.shown
      .show(settings, game)
      .add(game.stage$.pipe(filter(({ stage: name }) => name === 'end')).subscribe(() => void this.loadRoster(stage)));
  }

  private async loadRoster({ timestamp }: ActiveStage): Promise<void> {
    try {
      const key = this.play.getGameKey('f', timestamp);
      this.resultUsers$.next(await this.vaultline.results('f', key));
    } catch (reason) {
      // The pupil and the bots make a table by themselves.
      console.warn('The players of the stage are unknown', reason);
    }
  }
}
