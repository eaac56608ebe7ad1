import { Component, computed, DestroyRef, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { AppStore } from '#app/core/state/app.store';
import { isSoundcheckFamily } from '#app/core/config/game-mode-names';
import { latest } from '#app/core/state/latest';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { GameService } from '#app/game/engine/game.service';
import type { RunningGame, StageName, StageRecord } from '#app/game/engine/running/running-game';
import { gotoStage } from '#app/game/engine/running/stages';
import { AbandonedGameTracker } from '#app/game/left-games/abandoned-game.tracker';
import { GameBackgroundComponent } from '#app/game/screens/background/game-background.component';
import { GameCountdownComponent } from '#app/game/screens/countdown/game-countdown.component';
import { GameGameplayComponent } from '#app/game/screens/gameplay/game-gameplay.component';
import { GameCheatComponent } from '#app/game/screens/notices/game-cheat.component';
import { GameTimeNotificationComponent } from '#app/game/wellbeing/game-time-notification.component';
import { GameWrecklessComponent } from '#app/game/screens/notices/game-wreckless.component';
import { GameResultsDetailsComponent } from '#app/game/screens/results/game-results-details.component';
import { MicrophoneReportComponent } from '#app/game/voice/listening/microphone-report.component';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';
import { WellbeingBreakPopupComponent } from '#app/game/wellbeing/wellbeing-break-popup.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { routePaths } from '#app/shell/routes/route-paths';
import { defaultDisplayConfig, defaultStyleConfig, type DisplayConfig, type StyleConfig } from './game-holder-config';
import { GameHolderService } from './game-holder.service';

/** What the holder shows at the moment. */
type GameStage = 'loading' | 'loadingMicrophonePermission' | 'countdown' | 'game' | 'results' | 'cheat' | 'none';

const views: Partial<Record<StageName, GameStage>> = {
  countdown: 'countdown',
  preEnd: 'countdown',
  game: 'game',
  end: 'results',
  cheat: 'cheat',
};

/**
 * Hosts one running game from its countdown to its results. The mode's page builds the game, keeps `music$` subscribed
 * and passes the latest value of `stage$`; the holder runs the clock. The page may fill these slots:
 * `game-right-content` beside the game, `results-info` behind "See more", `results` under the results panel, and
 * `end-content` after it.
 */
@Component({
  selector: 'qlv-game-holder',
  imports: [
    GameBackgroundComponent,
    GameCheatComponent,
    GameCountdownComponent,
    GameGameplayComponent,
    GameResultsDetailsComponent,
    GameTimeNotificationComponent,
    GameWrecklessComponent,
    LoadingComponent,
    MicrophoneReportComponent,
    TranslatePipe,
    WellbeingBreakPopupComponent,
  ],
  templateUrl: './game-holder.component.html',
  styleUrl: './game-holder.component.scss',
  host: { '[class]': 'themeClasses()' },
})
export class GameHolderComponent {
  protected readonly store = inject(AppStore);
  protected readonly dailyPlay = inject(DailyPlayService);
  private readonly theme = inject(ThemeService);
  private readonly gameService = inject(GameService);
  private readonly holderService = inject(GameHolderService);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly gameMaker = inject(GameMakerService);
  private readonly gameTracker = inject(AbandonedGameTracker);
  private readonly confirmation = inject(ConfirmationService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly canHear = inject(VoicePlatformService).isSupported;

  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  readonly stage = input.required<StageRecord | null | undefined>();
  /** Whether the page is still preparing the game. Pages show the holder only afterwards so far. */
  readonly loading = input(false);
  /** Translation key of the title over what "See more" opens. */
  readonly resultsText = input<string>();
  readonly isMtcGame = input(false);
  readonly gigMode = input(false);
  /** Whether the game is played without an account. Such a game may always be played again; no page has one yet. */
  readonly liteGame = input(false);
  /** What differs from the defaults of `game-holder-config.ts`. */
  readonly displayConfig = input<Partial<DisplayConfig>>({});
  readonly styleConfig = input<Partial<StyleConfig>>({});

  /** Asks the page to build a new game of the same mode and to start it. */
  readonly resetter = output();
  readonly resultsStageReached = output();

  protected readonly display = computed(() => ({ ...defaultDisplayConfig, ...this.displayConfig() }));
  protected readonly look = computed(() => ({ ...defaultStyleConfig, ...this.styleConfig() }));
  protected readonly themeClasses = computed(() => {
    const own = this.look().templateClasses;
    const flags = Object.entries(Object.keys(own).length ? own : this.gameService.getTheme());
    return flags.filter(([, on]) => on).map(([name]) => name);
  });
  protected readonly plainBackground = computed(() => {
    const { plainBackground, declutter, colourBlind } = this.store.settings;
    return plainBackground || declutter || colourBlind || this.theme.isA11Theme();
  });
  protected readonly animatedCountdown = computed(() => {
    const { animatedGameCountdown, declutter } = this.store.settings;
    return animatedGameCountdown && !declutter;
  });
  private readonly homeUrl = computed(() => {
    const { slug } = this.gamemode();
    return `/game/home/${isSoundcheckFamily(slug) ? 'soundcheck' : slug}`;
  });

  /**
   * Whether the page asks to use the microphone. Some browsers hide their question, so the pupil may begin without
   * answering.
   */
  protected readonly asksForMicrophone = signal(false);
  protected readonly hasHeardAnswers = computed(() => {
    const { settings, offline } = this.store;
    return !!this.gamemode().voiceInput && !!settings.enableTextToSpeech && this.canHear && !offline;
  });
  /** The pupil has asked for another game, and is told first that it is the last one of the day. */
  protected readonly warnsOfLastGame = signal(false);

  protected readonly gameStage = computed((): GameStage => {
    if (this.loading()) return 'loading';
    if (this.asksForMicrophone()) return 'loadingMicrophonePermission';
    const stage = this.stage();
    // Once the results show, a child may close the page, so they wait until the device has kept the game.
    if (stage?.stage === 'end' && this.offlineGames.isKeeping()) return 'none';
    return stage ? (views[stage.stage] ?? 'none') : 'loading';
  });
  protected readonly userResults = latest(() => this.game().results$);

  constructor() {
    this.holderService.initialize();
    this.destroyRef.onDestroy(() => this.holderService.cleanup());
    this.gameTracker.checkForAbandonedGames().catch((failure) => console.warn('Left games not reported', failure));
    void this.askForMicrophone();

    effect((onCleanup) => {
      const { countdown$ } = this.game();
      const clock = untracked(() => countdown$.subscribe());
      onCleanup(() => clock.unsubscribe());
    });
    effect(() => {
      const game = this.game();
      untracked(() => this.gameTracker.trackGame(game, this.gamemode()));
    });
    effect(() => {
      if (this.gameStage() === 'results') untracked(() => this.resultsStageReached.emit());
    });
  }

  countdownComplete(): void {
    const { stage } = this.game().stage$.value;
    if (stage === 'countdown') this.goto('game');
    if (stage === 'preEnd') this.goto('end');
  }

  endGameManually(): void {
    this.goto('preEnd');
  }

  playAgain(): void {
    const { slug } = this.gamemode();
    if (this.dailyPlay.blocks(slug)) return;
    if (this.dailyPlay.isLastGame(slug)) this.warnsOfLastGame.set(true);
    else void this.doPlayAgain();
  }

  onLastGameWarningClosed(): void {
    this.warnsOfLastGame.set(false);
    void this.doPlayAgain();
  }

  async gameHome(): Promise<void> {
    await this.holderService
      .navigateHome(this.homeUrl())
      .catch((failure) => console.error('Error navigating home:', failure));
  }

  /** Leaves the running game. */
  goBack(): void {
    void this.holderService.leaveFor(this.homeUrl());
  }

  /** Offers the pupil a gig. No button of the results asks for it yet. */
  async startGig(): Promise<void> {
    try {
      const agreed = await this.confirmation.ask({
        title: { key: 'PLAY.game.startGig' },
        message: { key: 'PLAY.game.gigWelcomeBack' },
        action: 'OK',
        imageUrl: this.gameMaker.createSoloGame('gig').imgThumb ?? undefined,
        panelClass: 'gig-dialog-message',
      });
      if (!agreed || this.destroyRef.destroyed) return;
      await this.router.navigateByUrl(routePaths.play.gig);
    } catch (failure) {
      console.error('Error starting gig:', failure);
    }
  }

  private async doPlayAgain(): Promise<void> {
    const settings = this.gamemode();
    // Whoever may play again after a gig goes on in the Garage.
    if (settings.slug === 'gig') {
      await this.router.navigateByUrl(routePaths.play.garage);
      return;
    }
    const allowed = await this.holderService.restartGame(this.liteGame(), settings);
    if (allowed && !this.destroyRef.destroyed) this.resetter.emit();
  }

  private async askForMicrophone(): Promise<void> {
    if (!this.store.settings.enableTextToSpeech) return;
    this.asksForMicrophone.set(true);
    await this.holderService.askMicrophonePermission();
    this.asksForMicrophone.set(false);
  }

  private goto(stage: StageName): void {
    const { stage$, stages } = this.game();
    gotoStage(stage, stage$, stages);
  }
}
