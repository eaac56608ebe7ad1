import { inject, Service } from '@angular/core';
import { map } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { environment } from '#env';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import type { GameResult } from './game-result';

export const CACHE_KEY = 'soundcheck_game_cache';
/** Milliseconds, as the age below. */
const CHECK_INTERVAL = 300_000;
const MAX_CACHE_AGE = 7_200_000;
const MAX_VERIFICATION_ATTEMPTS = 5;
const prefix = '[SoundCheck Tracking]';
/** Milliseconds by which a game in the service's list may differ from the one that was sent and still be the same. */
const sameGameMs = 60_000;

/** The last Soundcheck result that was sent, with the service's reply once there is one. Times are in milliseconds. */
export interface SoundcheckCacheEntry {
  gameData: GameResult;
  submissionResult: unknown;
  timestamp: number;
  userId: number;
  orgId: number;
  gameServerUrl: string;
  /** ISO 8601 in UTC. */
  attemptedAt: string;
  verificationAttempts: number;
  lastVerificationAttempt: number | null;
}

interface ServerGame {
  /** Unix seconds. */
  when_ts: number;
  total_score?: number;
}

/**
 * Watches whether Soundcheck results arrive, for chosen organisations. It keeps the last result that was sent, and can
 * look for it in the service's list. Its own failures never disturb a game.
 */
@Service()
export class SoundCheckTrackingService {
  private readonly storage = inject(StorageService);
  private readonly reports = inject(ErrorReportService);
  private readonly store = inject(AppStore);
  private readonly qlvoApi = inject(QlvoApi);
  /** The last change of the kept result. The next change waits for it. */
  private lastChange: Promise<unknown> = Promise.resolve();
  private timer: ReturnType<typeof setInterval> | undefined;

  cacheBeforeSubmission(gameData: GameResult, userId: number, orgId: number | undefined, url: string): Promise<void> {
    const details = { userId, orgId, gameServerUrl: url, result: gameData };
    const failure = 'Failed to cache soundcheck game before submission';
    return this.inTurn('cache_before_submission_failure', { message: failure, ...details }, async () => {
      if (!userId || !orgId) {
        const missing = userId ? 'org' : 'user';
        this.note(`Cannot cache soundcheck game: no ${missing} ID`, { gameName: gameData.gameName }, 'warning');
        return;
      }
      if (!this.shouldTrackOrganization(orgId)) return;
      const now = Date.now();
      const entry: SoundcheckCacheEntry = {
        gameData,
        submissionResult: null,
        timestamp: now,
        userId,
        orgId,
        gameServerUrl: url,
        attemptedAt: new Date(now).toISOString(),
        verificationAttempts: 0,
        lastVerificationAttempt: null,
      };
      await this.storage.setItem(CACHE_KEY, entry);
      this.note('Game cached before submission', { userId, orgId, gameServerUrl: url, timestamp: now });
    });
  }

  /** Adds the service's reply, if the kept result is still that of this game and user. */
  updateWithResult(reply: unknown, game: Pick<GameResult, 'gameName'>, userId: number): Promise<void> {
    const message = 'Failed to update cached game with result';
    return this.inTurn('update_result_failure', { message, result: reply }, async () => {
      const entry = await this.entry();
      if (entry?.gameData.gameName !== game.gameName || Number(entry.userId) !== Number(userId)) return;
      await this.storage.setItem(CACHE_KEY, { ...entry, submissionResult: reply });
      const { orgId, gameServerUrl, timestamp } = entry;
      this.note('Cached game updated with submission result', { userId, orgId, gameServerUrl, timestamp });
    });
  }

  shouldTrackOrganization(orgId: number): boolean {
    return environment.trackedOrgIds.some((id) => Number(id) === Number(orgId));
  }

  private entry(): Promise<SoundcheckCacheEntry | null> {
    return this.storage.getItem<SoundcheckCacheEntry>(CACHE_KEY);
  }

  private isWaiting({ gameData }: SoundcheckCacheEntry): boolean {
    return this.store.pendingGameSaves.some((game) => game.gameName === gameData.gameName);
  }

  private note(message: string, data: Record<string, unknown>, level: 'info' | 'warning' = 'info'): void {
    if (level === 'warning') console.warn(prefix, message);
    this.reports.addBreadcrumb({ category: 'soundcheck_tracking', message, level, data });
  }

  private inTurn(action: string, extra: Record<string, unknown>, change: () => Promise<void>): Promise<void> {
    const result = this.lastChange.then(change).catch((failure) => this.report(action, failure, extra));
    this.lastChange = result;
    return result;
  }

  private report(action: string, failure: unknown, extra: Record<string, unknown>): void {
    console.error(prefix, action, failure);
    this.reports.captureException(failure, { tags: { category: 'soundcheck_tracking', action }, extra });
  }

  // No screen asks for what follows yet

  /** Looks every five minutes whether the kept game has arrived. */
  startPeriodicCheck(): void {
    this.stopPeriodicCheck();
    void this.checkCachedGames();
    this.timer = setInterval(() => {
      if (this.store.user?.id) void this.checkCachedGames();
    }, CHECK_INTERVAL);
  }

  stopPeriodicCheck(): void {
    clearInterval(this.timer);
  }

  manualCheck(): Promise<void> {
    return this.checkCachedGames();
  }

  /**
   * Looks for the kept game in the service's list, and reports it as lost when it is too old or was not found too
   * often. A game that waits to be sent can't be lost.
   */
  checkCachedGames(): Promise<void> {
    return this.inTurn('verification_error', { message: 'Error during verification check' }, async () => {
      const entry = await this.entry();
      if (!entry || this.isWaiting(entry)) return;
      const { userId, verificationAttempts: attempts } = entry;
      if (Date.now() - entry.timestamp > MAX_CACHE_AGE) return this.giveUp(entry);
      this.note('Found cached game, verifying', { cachedAt: entry.attemptedAt, userId, attempts });
      let found: boolean;
      try {
        found = this.findGameInServerResults(entry, await this.serverGames(userId));
      } catch (failure) {
        await this.countAttempt(entry);
        const message = 'Error during verification check (first attempt)';
        const cacheAge = Date.now() - entry.timestamp;
        if (!attempts) this.report('verification_error', failure, { message, userId, cacheAge });
        return;
      }
      if (found) {
        const { timestamp } = entry;
        this.note('Game verified successfully', { userId, timestamp, attemptsNeeded: attempts + 1 });
        return this.clearCache();
      }
      if (attempts + 1 >= MAX_VERIFICATION_ATTEMPTS) return this.giveUp(entry);
      await this.countAttempt(entry);
    });
  }

  findGameInServerResults(entry: SoundcheckCacheEntry, serverGames: readonly ServerGame[] | null): boolean {
    const answers = entry.gameData.scGame?.answers;
    return (serverGames ?? []).some(({ when_ts, total_score }) => {
      if (Math.abs(when_ts * 1000 - entry.timestamp) >= sameGameMs) return false;
      return !answers || total_score === undefined || Number(total_score) === this.calculateScore(answers);
    });
  }

  calculateScore(answers: readonly Pick<AnswerRecord, 'correct'>[]): number {
    return answers.filter(({ correct }) => correct).length;
  }

  async clearCache(): Promise<void> {
    try {
      await this.storage.removeItem(CACHE_KEY);
      this.note('Cache cleared', {});
    } catch (failure) {
      this.report('cache_clear_failure', failure, { message: 'Failed to clear cache' });
    }
  }

  /**
   * The user's games in the service's list. The list in the store is not used, for it may already be another pupil's.
   */
  private serverGames(userId: number): Promise<ServerGame[]> {
    const games = this.qlvoApi.post<{ timestamp: string; total_score?: number }[]>(
      'read',
      { userId },
      'Game',
      'soundCheckGames2',
    );
    return answerOf(
      games.pipe(
        map((rows) =>
          rows.map(({ timestamp, total_score }) => ({
            when_ts: Date.parse(`${timestamp.replace(' ', 'T')}Z`) / 1000,
            total_score,
          })),
        ),
      ),
    );
  }

  private async countAttempt(entry: SoundcheckCacheEntry): Promise<void> {
    await this.storage.setItem(CACHE_KEY, {
      ...entry,
      verificationAttempts: entry.verificationAttempts + 1,
      lastVerificationAttempt: Date.now(),
    });
  }

  private async giveUp(entry: SoundcheckCacheEntry): Promise<void> {
    this.logMissingSoundCheckGame(entry);
    await this.clearCache();
  }

  private logMissingSoundCheckGame(entry: SoundcheckCacheEntry): void {
    const { userId, orgId, gameData, attemptedAt, timestamp } = entry;
    this.reports.captureException(new Error('SoundCheck game was not saved to database'), {
      tags: { category: 'soundcheck_game_loss', userId: String(userId), orgId: String(orgId) },
      extra: {
        ...entry,
        submittedAt: attemptedAt,
        timeSinceSubmission: Date.now() - timestamp,
        gameName: gameData.gameName,
        answerCount: gameData.scGame?.answers.length,
      },
    });
  }
}
