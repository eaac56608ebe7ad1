import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject, defer, type Observable } from 'rxjs';
import { slugOfGame } from '#app/core/config/game-mode-names';
import { AppInfoService } from '#app/core/config/app-info.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { NestService } from '#app/core/net/clients/nest.service';
import { PlayDataCache } from '#app/core/net/endpoints/play-data-cache';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { AutoSchedule } from '#app/core/session/account/session-records';
import { OfflineGamesService, UPLOAD_LIMIT_MS } from '#app/core/session/offline/offline-games.service';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { GameApi } from '#app/game/stats/game.api';
import { CustomApi } from './custom.api';
import { type ClientInfo, type GameResult, GameSubmissionStatus, type SoundcheckGame } from './game-result';
import { SoundCheckTrackingService } from './sound-check-tracking.service';

/** What the play hub knows of the pupil's games. Without a connection it is a copy of the service's last answer. */
export interface PlayData {
  botws?: unknown[];
  /** The pupil's classes with their set tables. */
  bands?: Record<string, unknown>[] | null;
  sessions?: unknown;
  last10StudioGames?: Record<string, number> | null;
  settings?: unknown;
  /** The address to which game results are sent. Without one they go to the user API. */
  gameServerUrl?: string | null;
  battles?: unknown[];
  /** The pupil's place on the ladder of automatic tables. */
  atm?: AutoSchedule | null;
  /** How many Vorl Slam challenges wait for the pupil. No page shows it yet. */
  dualChallengesCount?: number;
}

const playDataPatienceMs = 10_000;

/** Whether a refused result may be accepted later, so that it has to wait in the queue. */
const isQueued = (status: number) => [0, 401, 403, 408, 429].includes(status) || status >= 500;

/** Uploads game results and fetches the pupil's play data. */
@Service()
export class Play2Api {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly appInfo = inject(AppInfoService);
  private readonly customApi = inject(CustomApi);
  private readonly nest = inject(NestService);
  private readonly gameApi = inject(GameApi);
  private readonly playDataCache = inject(PlayDataCache);
  private readonly reports = inject(ErrorReportService);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly offlineAuth3 = inject(OfflineModeAuth3Service);
  private readonly copies = inject(StatsCopiesService);
  private readonly soundCheckTracking = inject(SoundCheckTrackingService);

  readonly gameSubmissionStatus = new BehaviorSubject<GameSubmissionStatus | null>(null);

  /**
   * The pupil's play data. It doesn't wait for ever: when the service doesn't answer soon, the device's copy is given.
   */
  async playData(): Promise<PlayData> {
    try {
      const answer = answerOf(this.gameApi.playData<PlayData>(this.store.user?.autoSchedule?.gig?.settings));
      return await withTimeout(answer, 'play data', playDataPatienceMs);
    } catch (failure) {
      console.warn(`play data promise error: ${errorToText(failure)}`);
      // A request that hangs is shared with later calls, so it must be forgotten.
      this.playDataCache.invalidate();
      return this.offlineAuth3.play2Data();
    }
  }

  /**
   * Posts one result, as soon as somebody subscribes. The result belongs to whoever is signed in at this moment,
   * whatever happens on the way: the device keeps it until the service has it, or says that it never will.
   */
  submitAnswers(
    answers: string | null,
    gameName: string,
    gameLength: number,
    fines: boolean | undefined,
    clientInfo: ClientInfo,
    k: string,
    atmLevel: number | null = null,
    offline = false,
    scGame: SoundcheckGame | null = null,
  ): Observable<unknown> {
    const result: GameResult = { answers, gameName, gameLength, fines, clientInfo, k, atmLevel, offline, scGame };
    const userId = this.store.user?.id ?? 0;
    const orgId = this.store.org?.id;
    // If the stored address can't be read, the usual one is used, so that the game isn't lost.
    const stored = this.play2Store.gameServerUrl.catch(() => null);
    const isCutOff = !offline && !navigator.onLine;
    return defer(async () => {
      if (!offline) this.offlineGames.keepDuringUpload(result, userId);
      const url = this.gameResultUrl(await stored);
      if (scGame) void this.soundCheckTracking.cacheBeforeSubmission(result, userId, orgId, url);
      try {
        // Without a connection the game goes into the queue at once. A game from the queue is tried even if the browser
        // says so.
        if (isCutOff) throw new HttpErrorResponse({ status: 0, url });
        const reply = await this.customApi.post(url, result, { userId, limitMs: UPLOAD_LIMIT_MS });
        // The game stays on the device until the copies there know the new coins. If the page is closed before, the
        // game is sent again and the service tells the coins.
        void this.copies.saved.then(() => this.offlineGames.removePendingGame(result, userId));
        // Play data that were fetched in the meantime don't contain this game.
        this.playDataCache.invalidate();
        this.gameSubmissionStatus.next(GameSubmissionStatus.Success);
        if (scGame) void this.soundCheckTracking.updateWithResult(reply, result, userId);
        return reply;
      } catch (failure) {
        this.catchGameResponseError(url, result, failure, userId);
        throw failure;
      }
    });
  }

  gameResultUrl(gameServerUrl?: string | null): string {
    return gameServerUrl || `${this.appInfo.config.userAPI}/game/result`;
  }

  /** Reports games that were left. This happens while the next game begins, so the pupil isn't told of a failure. */
  submitAbandonedGames(games: readonly unknown[]): Promise<{ received?: number } | null> {
    return this.nest.post('once', 'game/leave', { games }, undefined, { silent: true });
  }

  private catchGameResponseError(url: string, result: GameResult, failure: unknown, userId: number): void {
    this.store.savingPendingGames = false;
    const { status: given, statusText } = (failure ?? {}) as { status?: unknown; statusText?: string };
    const status = typeof given === 'number' ? given : 0;
    const queued = isQueued(status);
    this.report(url, result, status, statusText, queued ? 'queued' : 'rejected');
    if (queued) void this.offlineGames.addPendingGames(result, userId);
    // A game from the queue stays there when it is refused: the queue counts its attempts and drops it in the end.
    else if (!result.offline) void this.offlineGames.removePendingGame(result, userId);
    if (slugOfGame(result.gameName.charAt(0)) === 'gig') this.offlineGames.baselineError$.next(result);
    this.gameSubmissionStatus.next(GameSubmissionStatus.Error);
  }

  private report(
    url: string,
    result: GameResult,
    status: number,
    statusText: string | undefined,
    outcome: string,
  ): void {
    const { connection } = navigator as { connection?: { effectiveType?: string; downlink?: number } };
    this.reports.captureCriticalMessage(`game save: submit failed (HTTP ${status})`, {
      level: 'error',
      tags: {
        'game.save_outcome': outcome,
        'game.save_status': String(status),
        'game.mode': result.gameName[0] ?? 'unknown',
        'game.offline_resubmit': String(result.offline),
        'browser.online': String(navigator.onLine),
        'store.offline': String(this.store.offline),
      },
      extra: {
        gameName: result.gameName,
        gameLength: result.gameLength,
        answerCount: result.answers ? (JSON.parse(result.answers) as unknown[]).length : null,
        isSoundcheck: !!result.scGame,
        queueLength: this.store.pendingGameSaves.length,
        statusText,
        'http.url': url,
        effectiveType: connection?.effectiveType ?? null,
        downlink: connection?.downlink ?? null,
      },
    });
  }
}
