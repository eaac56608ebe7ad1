import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { AppStore } from '#app/core/state/app.store';
import { isSoundcheckFamily } from '#app/core/config/game-mode-names';
import { serverClock } from '#app/core/state/server-clock';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { VorlslamReply } from '#app/game/engine/running/game-world';
import type { AnswerRecord, GameTotals } from '#app/game/engine/running/running-game';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { AppReviewService } from './app-review.service';
import { ChallengeSavingService } from './challenge-saving.service';
import { ClientInfoService } from './client-info.service';
import { finishedCheckKey, type SoundcheckGame } from './game-result';
import { Play2Api } from './play2.api';
import { PracticeGoalsService } from './practice-goals';
import { requestKey } from './result-integrity';
import { savedAnswers } from './saved-answer';
import { WarmupScoreService } from './warmup-score.service';

/** A finished game, ready to be uploaded. */
interface LegacyGameData {
  /** The mode's letter, the time in Unix seconds and the room's id, joined by "-". */
  game_name: string;
  /** JSON text of the saved answers; null in the Soundcheck family. */
  answers: string | null;
  scGame: SoundcheckGame | null;
  fines?: boolean;
  /** Seconds. */
  game_length: number;
  atmLevel: number | null;
}

/** Marks on the device that a pupil has just finished a multiplication check. */
interface MtcCompletion {
  /** ISO 8601. */
  expiry: string;
  completed: true;
}

const completionKeptMs = 600_000;
/** How long a finished check waits at most for the device's note of another one. */
const notePatienceMs = 1000;

/**
 * What to do when the results appear.
 * @param readAloud whether the pupil had the questions read aloud
 */
type WhenShown = (readAloud: boolean) => void;

/**
 * Does all that the end of a game brings: changes the pupil's figures at once, uploads the result, and does what some
 * modes need besides.
 */
@Service()
export class GameSavingService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly play2Store = inject(Play2Store);
  private readonly play2Api = inject(Play2Api);
  private readonly gameApi = inject(GameApi);
  private readonly userStats = inject(UserStatsService);
  private readonly clientInfo = inject(ClientInfoService);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly practice = inject(PracticeGoalsService);
  private readonly review = inject(AppReviewService);
  private readonly challenges = inject(ChallengeSavingService);
  private readonly warmupScore = inject(WarmupScoreService);
  private readonly speech = inject(VoiceListenerService);
  private readonly translate = inject(TranslateService);
  private readonly reports = inject(ErrorReportService);

  readonly gameSaved$ = new Subject<true>();
  /** Emits when a game of the multiplication check is over, so that the guide can go on. */
  readonly mtcGameEnded$ = new Subject<void>();

  /** For each game that has ended, under its history, what is left to do when its results appear. */
  private readonly endedGames = new WeakMap<AnswerRecord[], WhenShown | undefined>();

  /** Saves the game. The pupil may leave right afterwards: no part of the saving waits for the results to appear. */
  endGame(
    history: AnswerRecord[],
    settings: GameModeSettings,
    totals: GameTotals,
    vorlslamResults$?: VorlslamReply,
  ): void {
    if (this.endedGames.has(history)) return;
    this.endedGames.set(history, undefined);
    this.endedGames.set(history, this.save(history, settings, totals, vorlslamResults$));
  }

  resultsAppear(history: AnswerRecord[]): void {
    const readAloud = this.speech.speakerTurnedOn;
    this.speech.toggleSpeaker(false);
    const then = this.endedGames.get(history);
    this.endedGames.set(history, undefined);
    then?.(readAloud);
  }

  private save(
    history: AnswerRecord[],
    settings: GameModeSettings,
    totals: GameTotals,
    vorlslamResults$?: VorlslamReply,
  ): WhenShown | undefined {
    if (settings.fines) {
      this.userStats.takeFine();
      void this.upload(this.getLegacyGameData(history, settings), settings);
      return undefined;
    }
    if (!history.length || (!totals.correct && settings.mode !== 'soundcheck')) return undefined;
    if (settings.isMtcGame) {
      const { mtcUserActive } = this.store;
      // The warm-up is one half of the way, the check the other.
      if (mtcUserActive) this.store.mtcUserActive = { ...mtcUserActive, progress: mtcUserActive.progress + 50 };
      if (settings.mtcGameType === 1) {
        // The service wants no more of a warm-up than its score.
        void this.warmupScore.save(totals.correct);
        return () => this.mtcGameEnded$.next();
      }
      if (settings.slug === 'mtc') {
        this.quietly('Check not saved', this.saveCheck(history, settings, totals));
        return (readAloud) => {
          this.mtcGameEnded$.next();
          if (readAloud) this.readAnswerResults(totals.correct, totals.coins);
        };
      }
    }
    return this.keep(history, settings, totals, vorlslamResults$);
  }

  /** A check is taken once: one that was finished in another tab since this one's first question counts. */
  private async saveCheck(history: AnswerRecord[], settings: GameModeSettings, totals: GameTotals): Promise<void> {
    const noted = this.storage.getItem<MtcCompletion>(finishedCheckKey(this.store.user?.id));
    const other = await withTimeout(noted, 'finished check', notePatienceMs).catch(() => null);
    const finishedAt = other ? new Date(other.expiry).getTime() - completionKeptMs : 0;
    if (finishedAt < history[0].question.timestamp) this.keep(history, settings, totals);
  }

  private keep(
    history: AnswerRecord[],
    settings: GameModeSettings,
    totals: GameTotals,
    vorlslamResults$?: VorlslamReply,
  ): WhenShown {
    this.updateFactsData(history, settings);

    const previousSpeed = this.store.user?.average_time;
    this.userStats.updateStatsFromGame(history, settings, totals);
    const data = this.getLegacyGameData(history, settings);
    this.dailyPlay.notePlayedGame(settings.slug, history.reduce((sum, { answerDelay }) => sum + answerDelay, 0) / 1000);
    const uploaded = this.upload(data, settings);

    if (settings.slug === 'vorlslam') void this.challenges.save(history, settings, vorlslamResults$);
    if (isSoundcheckFamily(settings.slug) && data.scGame) this.saveSoundcheckGameLocally(data.scGame);
    if (settings.slug === 'gig') this.quietly('Gig time not kept', this.updateLastPlayedGig());
    this.saveVoiceAnswers(data);
    return (readAloud) => {
      if (settings.isMtcGame) this.mtcGameEnded$.next();
      if (readAloud) this.readAnswerResults(totals.correct, totals.coins);
      this.quietly('No review asked', this.review.reviewAppStore(settings.slug, previousSpeed, uploaded));
    };
  }

  getLegacyGameData(history: AnswerRecord[], settings: GameModeSettings): LegacyGameData {
    const soundcheck = isSoundcheckFamily(settings.slug);
    return {
      game_name: `${settings.id}-${settings.timestamp}-${settings.roomId}`,
      answers: soundcheck ? null : JSON.stringify(savedAnswers(history)),
      scGame: soundcheck ? this.getSoundcheckData(history, settings) : null,
      fines: settings.fines,
      game_length: settings.length,
      atmLevel: settings.atmLevel ?? null,
    };
  }

  getSoundcheckData(history: AnswerRecord[], settings: GameModeSettings): SoundcheckGame {
    const game: SoundcheckGame = {
      answers: history,
      total_score: history.filter(({ correct }) => correct).length,
      when_ts: settings.timestamp ?? 0,
      is_mtc: settings.slug === 'mtc' && !!settings.isMtcGame,
    };
    if (game.is_mtc) {
      const expiry = new Date(Date.now() + completionKeptMs).toISOString();
      const completion: MtcCompletion = { expiry, completed: true };
      this.quietly('Check not kept', this.storage.setItem(finishedCheckKey(this.store.user?.id), completion));
    }
    return game;
  }

  /**
   * Uploads a game that was just played. After a failure the game waits on the device; after a success, games that had
   * waited are sent too.
   */
  async saveGameDataToServer(data: LegacyGameData): Promise<void> {
    const { game_name: gameName, answers, scGame } = data;
    const userId = this.store.user?.id ?? 0;
    const clientInfo = this.clientInfo.getClientInfo({ gameName, answers, scGame });
    if (!data.fines && this.practice.isPracticeSessionGame(gameName)) {
      // The minutes don't wait for the game, since somebody else may be signed in when that is sent.
      const counted = this.practice.updatePracticeSessionsStore(data.game_length);
      this.quietly(
        'Practice minutes not sent',
        counted.then(() => this.practice.savePracticeGoalResults()),
      );
    }
    this.reportBacklog(gameName);
    this.store.savingPendingGames = true;
    try {
      await firstValueFrom(
        this.play2Api.submitAnswers(
          answers,
          gameName,
          data.game_length,
          data.fines,
          clientInfo,
          requestKey(gameName),
          data.atmLevel,
          false,
          scGame,
        ),
      );
    } finally {
      this.store.savingPendingGames = false;
    }
    this.gameSaved$.next(true);
    if (this.store.pendingGameSaves.length && Number(this.store.user?.id) === Number(userId)) {
      // In the log this stands under the name of `PlayService`.
      firstValueFrom(this.offlineGames.savePendingGames(userId, this.store)).catch((failure) =>
        console.warn(`[PlayService] pending flush failed: ${errorToText(failure)}`),
      );
    }
  }

  /** @returns whether the service has the game now */
  private async upload(data: LegacyGameData, settings: GameModeSettings): Promise<boolean> {
    try {
      await this.saveGameDataToServer(data);
      return true;
    } catch (failure) {
      console.warn(`Result of ${settings.slug} not uploaded yet: ${errorToText(failure)}`);
      return false;
    }
  }

  private readAnswerResults(correct: number, coins: number): void {
    const text: string = this.translate.instant('PLAY.spokenScore', { correct, coins });
    const slowly = 0.8;
    this.quietly('Result not read', this.speech.speak(text, slowly));
  }

  /** Counts how often each of the practised facts was answered. */
  private updateFactsData(history: AnswerRecord[], settings: GameModeSettings): void {
    for (const fact of settings.weakestFacts ?? []) {
      const answers = history.filter(
        ({ question }) =>
          question.left === fact.left && question.right === fact.right && question.operator === fact.operator,
      );
      if (answers.length) fact.answered = (fact.answered ?? 0) + answers.length;
    }
    settings.history = history;
  }

  private saveSoundcheckGameLocally(game: SoundcheckGame): void {
    const record = { ...game };
    this.store.soundCheckGames = [...(this.store.soundCheckGames ?? []), record];
    this.store.soundCheckHighscore = Math.max(this.store.soundCheckHighscore ?? 0, game.total_score);
    if (game.is_mtc) this.quietly('Check not kept', this.storage.setItem(`${this.store.user?.id}-mtc`, record));
  }

  private async updateLastPlayedGig(): Promise<void> {
    const settings = await this.play2Store.userGigSettings;
    this.play2Store.userGigSettings = {
      ...settings,
      enabled: false,
      force: false,
      last_played_at: serverClock.now() / 1000,
    };
  }

  /** Sends the answers that were given by voice. So far nothing notes any, so there are none. */
  private saveVoiceAnswers({ game_name: gameName }: LegacyGameData): void {
    const answers = this.speech.voiceAnswers.filter(({ a }) => a.length);
    if (!answers.length || !this.store.user?.logSpeech) return;
    this.gameApi.saveVoiceAnswers(answers, gameName.split('-')[1], this.store.webAppPlatform).subscribe({
      error: (failure) => console.warn(`Voice answers not sent: ${errorToText(failure)}`),
    });
  }

  private reportBacklog(gameName: string): void {
    const queue = this.store.pendingGameSaves;
    if (!queue.length) return;
    this.reports.captureCriticalMessage('game save: submitting with a non-empty offline queue', {
      level: 'warning',
      tags: {
        'game.save_outcome': 'queue_backlog',
        'game.mode': gameName[0] ?? 'unknown',
        'browser.online': String(navigator.onLine),
      },
      extra: {
        queueLength: queue.length,
        queuedGameNames: queue.slice(0, 20).map((game) => game.gameName),
        queuedAttempts: queue.slice(0, 20).map(({ dvAttempts }) => dvAttempts ?? 0),
      },
    });
  }

  /** Logs a failure of something that goes on beside the game and must not disturb it. */
  private quietly(what: string, work: Promise<unknown>): void {
    work.catch((failure) => console.warn(`${what}: ${errorToText(failure)}`));
  }
}
