import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, type ParamMap, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { from, type Observable, of, switchMap } from 'rxjs';
import { withTimeout } from '#app/core/platform/with-timeout';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import { GameApi } from '#app/game/stats/game.api';
import { MessageService } from '#app/kit/dialogs/message.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import type { Bot } from '#app/play/modes/live/bots/bots.service';
import { PlayBotService } from '#app/play/modes/live/bots/play-bot.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';
import { GameResultsVorlslamComponent } from './game-results-vorlslam.component';
import type { VorlslamChallenge } from './vorlslam-challenge';

/** How long the page waits for the challenges that are to be answered. */
const patienceMs = 10_000;
const modePage = '/game/home/vorlslam';

/** Vorl Slam: a game that challenges somebody, or that answers challenges against their recorded scores. */
@Component({
  selector: 'qlv-dual',
  imports: [GameResultsVorlslamComponent, LoadingComponent, MatButton, ModePageComponent, TranslatePipe],
  providers: [ShownGame],
  templateUrl: './dual.component.html',
  styles: `
    p,
    .not-sent {
      margin-block: var(--space-4);
      font-size: var(--text-lg);
      text-align: center;
    }
  `,
})
export class DualComponent {
  private readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly gameMaker = inject(GameMakerService);
  private readonly play = inject(PlayService);
  private readonly playBots = inject(PlayBotService);
  private readonly gameApi = inject(GameApi);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly messages = inject(MessageService);
  /** Set once the session has ended during the game. */
  protected readonly logout = inject(LogoutService).afterPage;

  /** The challengers, who play their recorded scores again. */
  protected challengerBotSimulation$?: Observable<Bot[]>;
  /**
   * The challenges as the service has saved them after the game; null while it is asked, empty when it has not saved
   * any.
   */
  protected readonly challenges = signal<readonly VorlslamChallenge[] | null>(null);
  /** Whether the service allows no such challenge, so that trying again is of no use. */
  protected readonly isRefused = signal(false);

  constructor() {
    inject(ActivatedRoute)
      .paramMap.pipe(
        switchMap((params) => this.setUp(params)),
        takeUntilDestroyed(),
      )
      .subscribe((settings) => {
        if (typeof settings === 'object') this.startGame(settings);
        else void this.router.navigateByUrl(settings, { replaceUrl: true });
      });
  }

  protected sendAgain(): void {
    const current = this.shown.current();
    if (!current) return;
    this.challenges.set(null);
    const history = this.shown.results()?.history ?? [];
    this.play.saveVorlslamAgain(history, current.settings, current.game.vorlslamResults$);
  }

  /** The settings of the game; where there is no challenge to answer, the address of the page to go to. */
  private setUp(params: ParamMap): Observable<GameModeSettings | string> {
    const settings = this.gameMaker.createMultiplayerGame('vorlslam');
    const opponents = params.get('studentId');
    if (opponents) return of({ ...settings, opponent_id: opponents.split(',') });
    return from(this.received(params.get('id') ?? '')).pipe(
      switchMap((challenges) => {
        if (!challenges.length) return of(routePaths.play.root);
        // A second game wouldn't count for a challenge that is answered, as after a reload. The mode's page has the
        // result.
        if (challenges.some(({ status }) => status === 'completed')) return of(modePage);
        const bots = challenges.map(({ challenger_score = 0, challenger_name, challenger_image }) => {
          const challenger = { vorlname: challenger_name, image: challenger_image };
          return this.playBots.generateDualBot(Number(challenger_score), settings.length, challenger);
        });
        this.challengerBotSimulation$ = this.playBots.simulateBots(bots);
        return of({ ...settings, vorlslamIds: challenges.map(({ id }) => id) });
      }),
    );
  }

  /**
   * The challenges to answer.
   * @param id of one challenge, or "all" for every new one
   */
  private async received(id: string): Promise<VorlslamChallenge[]> {
    const { user, org } = this.store;
    if (!user || !org) return [];
    try {
      const answer: Promise<VorlslamChallenge[] | VorlslamChallenge | null> =
        id === 'all'
          ? this.gameApi.userNewChallenges<VorlslamChallenge>(user.id, org.id)
          : this.gameApi.vorlslam<VorlslamChallenge | null>(user.id, org.id, Number(id));
      const challenges = await withTimeout(answer, 'challenges', patienceMs);
      return [challenges ?? []].flat().filter((challenge) => challenge.id);
    } catch (reason) {
      console.warn('Challenges not loaded', reason);
      this.tell('vorlslamNotLoaded');
      return [];
    }
  }

  private tell(message: 'vorlslamNotLoaded' | 'vorlslamRefused'): void {
    this.messages.alert({
      title: { key: 'PLAY.gameModeTitle.vorlslam' },
      message: { key: `PLAY.gameResults.${message}` },
    });
  }

  private startGame(settings: GameModeSettings): void {
    const game = this.play.setupGame(settings);
    this.challenges.set(null);
    const running = this.shown.show(settings, game, { sounds: false });
    // Plays the music, which `show` was told to leave out.
    running.add(this.play.subscribeStageChange(game.stage$, settings.length));
    // From here on a reload must not begin another game against the same opponents.
    running.add(game.over$.subscribe(() => this.location.replaceState(`${rolePrefix(this.store)}${modePage}`)));
    running.add(
      game.vorlslamResults$?.subscribe((saved) => {
        this.isRefused.set(!saved);
        if (!saved) this.tell('vorlslamRefused');
        this.challenges.set((saved as VorlslamChallenge[] | null) ?? []);
      }),
    );
  }
}
