import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { lock } from '#app/core/storage/tab-lock';
import type { UserSettings } from '#app/core/state/user-settings';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame } from '#app/game/engine/running/running-game';
import { AbandonedGameService } from './abandoned-game.service';
import { AbandonedGameStorage } from './abandoned-game.storage';
import { StateTracker } from './state.tracker';
import { END_STAGES, type TrackedGame } from './tracked-game';

/** Settings of display, sound and keypad that may explain why a game was left. */
const reportedSettings: readonly (keyof UserSettings)[] = [
  'enableQuestionReader',
  'enableTextToSpeech',
  'plainBackground',
  'animatedGameCountdown',
  'tempDisableKeypad',
  'themeColor',
  'hasSeenGlowUp',
  'hasSeenLegacyGame',
  'enableSoundEffects',
  'garageTooltipsShown',
  'hugeFont',
  'declutter',
  'hideClock',
  'lexieFont',
  'hideNumpad',
  'colourBlind',
  'enableMusic',
  'hideScoring',
  'invertedNumpad',
];

/**
 * Keeps a record of the game that is being played and removes it when the game ends. A record that is left over belongs
 * to a game that was left, and is reported at the next opportunity.
 */
@Service()
export class AbandonedGameTracker {
  private readonly store = inject(AppStore);
  private readonly storage = inject(AbandonedGameStorage);
  private readonly states = inject(StateTracker);
  private readonly reports = inject(AbandonedGameService);
  private currentGame: TrackedGame | null = null;
  /** Tells the other tabs that the game is being played. */
  private held: ReturnType<typeof lock> | null = null;

  trackGame(
    engine: Pick<RunningGame, 'stage$' | 'currentQuestion$' | 'results$' | 'over$'>,
    settings: Pick<
      GameModeSettings,
      'id' | 'timestamp' | 'roomId' | 'slug' | 'leftTables' | 'rightTables' | 'length' | 'mode' | 'questionCount'
    >,
  ): void {
    this.forget();
    const game = (this.currentGame = this.newRecord(settings));
    this.held = lock(this.storage.getGameKey(game));
    const ended = () => {
      this.storage.removeGame(game).catch((failure) => console.warn('Record of a finished game stays', failure));
      this.forget();
    };
    this.states.trackGameState(
      engine,
      ({ stage }) => {
        game.stage = stage;
        if (stage === 'game') this.save(game);
        if (END_STAGES.includes(stage)) ended();
      },
      (question) => {
        Object.assign(game, { currentQuestion: question, lastActivity: serverClock.now() });
        this.save(game);
      },
      ({ history }) => {
        if (!history) return;
        Object.assign(game, { completedQuestions: [...history], lastActivity: serverClock.now() });
        this.save(game);
      },
      ended,
    );
  }

  /** Reports the games that were left behind. Settles when that is done or has failed, in which case they are kept. */
  async checkForAbandonedGames(): Promise<void> {
    // Nobody plays in this tab while it looks for games that were left.
    this.letGo();
    await this.reports.detectAndSubmitAbandonedGames((games) => {
      // A game that was reported counts as over, so a late answer must not bring its record back.
      const current = this.currentGame;
      if (games.some(({ userId, startTime }) => userId === current?.userId && startTime === current.startTime)) {
        this.forget();
      }
    });
  }

  private save(game: TrackedGame): void {
    this.storage.saveGame(game).catch((failure) => console.warn('Game not tracked', failure));
  }

  private forget(): void {
    this.states.cleanup();
    this.currentGame = null;
    this.letGo();
  }

  private letGo(): void {
    void this.held?.then((unlock) => unlock?.());
    this.held = null;
  }

  private newRecord(settings: Parameters<AbandonedGameTracker['trackGame']>[1]): TrackedGame {
    const { id, timestamp, roomId, slug, leftTables, rightTables, length, mode, questionCount } = settings;
    const own = this.store.user?.settings ?? {};
    const now = serverClock.now();
    return {
      gameId: [id, timestamp, roomId ?? 0].join('-'),
      userId: this.store.user?.id ?? 0,
      gameType: slug,
      stage: 'init',
      startTime: now,
      lastActivity: now,
      completedQuestions: [],
      currentQuestion: null,
      gameSettings: {
        leftTables,
        rightTables,
        length,
        mode,
        count: questionCount,
        jamming: own.jammin,
        garage: own.garageTime,
      },
      userSettings: Object.fromEntries(
        reportedSettings.flatMap((name) => (own[name] === undefined ? [] : [[name, own[name]]])),
      ),
    };
  }
}
