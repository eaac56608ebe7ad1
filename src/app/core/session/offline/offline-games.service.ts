import { computed, inject, Service, signal } from '@angular/core';
import { defer, type Observable, Subject } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { StorageService } from '#app/core/storage/storage.service';
import { lock } from '#app/core/storage/tab-lock';
import { gameIdOf, gameSortKey, type PendingGame, soundcheckOf, type UnsavedGame } from './pending-game';
import { StoredQueue } from './stored-queue';

const MAX_AGE_MS = 14 * 86_400_000;
/**
 * How long an upload may take. A hanging connection can take minutes to break, so the upload is then given up, and the
 * game waits.
 */
export const UPLOAD_LIMIT_MS = 60_000;
const KEEPING_LIMIT_MS = 1000;
/** How often a game whose age can't be read is sent before it is dropped. */
const MAX_ATTEMPTS = 25;

/**
 * Keeps finished games until the server has them, each with the user who played it: through reloads, logouts
 * and changes of user. `AppStore.pendingGameSaves` shows the signed-in user's queue; change it only from here.
 *
 * What is stored is the truth, for every tab. Whoever sends a game holds a lock on it until the outcome is stored, so
 * that no other tab sends it meanwhile or afterwards.
 */
@Service()
export class OfflineGamesService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly ui = inject(UiStore);
  private readonly time = inject(TimeService);
  private readonly reports = inject(ErrorReportService);
  private readonly queues = new Map<number, StoredQueue>();
  /**
   * Functions that end the first upload of a game, by the name of the game's lock. Until then the game is stored, but
   * doesn't count as waiting.
   */
  private readonly uploads = new Map<string, (stored: Promise<void>) => void>();
  private readonly unkept = signal(0);

  /** Whether a finished game is still being written to the device. A reload would lose it. */
  readonly isKeeping = computed(() => this.unkept() > 0);

  /** Emits baseline games that could not be uploaded. */
  readonly baselineError$ = new Subject<UnsavedGame>();

  /**
   * Keeps a finished game on the device. Call it before the game's first upload: a reload in the middle of that then
   * loses nothing.
   */
  keepDuringUpload(game: UnsavedGame, userId: number): void {
    const writing = this.queueOf(userId).add({ dvAttempts: 0, ...game });
    if (writing) {
      this.unkept.update((count) => count + 1);
      // The results page waits for the game to be written, but not for a database that is slow or stuck.
      void withTimeout(writing, 'keeping a game', KEEPING_LIMIT_MS)
        .catch(() => undefined)
        .finally(() => this.unkept.update((count) => count - 1));
    }
    const name = lockOf(game, userId);
    if (this.uploads.has(name)) return;
    const locked = lock(name);
    this.uploads.set(name, (stored) => void Promise.all([locked, stored]).then(([unlock]) => unlock?.()));
  }

  /**
   * Puts a game into the queue. Call it after a failed upload. A game that is in the queue already keeps its count of
   * attempts.
   */
  addPendingGames(game: UnsavedGame, userId: number): Promise<void> {
    const dvAttempts = this.entryOf(game, userId)?.dvAttempts ?? 0;
    return this.settle(game, userId, this.queueOf(userId).add({ ...game, dvAttempts }));
  }

  /** Takes a game out of the queue. Call it when the server has answered: the game is saved, or never will be. */
  removePendingGame(game: UnsavedGame, userId: number): Promise<void> {
    return this.settle(game, userId, this.queueOf(userId).remove(game));
  }

  /**
   * Hands each waiting game to `send`, oldest first, for as long as the user is signed in. One tab at a time does so,
   * and passes over what another has saved or is uploading.
   */
  async replay(userId: number, send: (game: PendingGame) => Promise<void>): Promise<void> {
    const unlockQueue = await lock(`${userId}_replay`, UPLOAD_LIMIT_MS);
    if (!unlockQueue) return;
    try {
      await this.refresh(userId);
      for (const game of this.waiting(userId)) {
        const unlock = await lock(lockOf(game, userId));
        if (!unlock) continue;
        try {
          await this.refresh(userId);
          if (!this.isSignedIn(userId)) return;
          if (!this.entryOf(game, userId)) continue;
          await send(game);
          await this.refresh(userId);
        } finally {
          unlock();
        }
      }
    } finally {
      unlockQueue();
    }
  }

  /**
   * Counts a failed replay. A game that can't succeed any more is dropped and reported.
   * @returns whether it was dropped
   */
  async recordFailedAttempt(game: UnsavedGame, userId: number): Promise<boolean> {
    const entry = this.entryOf(game, userId);
    const attempts = (entry?.dvAttempts ?? 0) + 1;
    const ageMs = this.pendingAgeMs(game);
    const dropReason =
      ageMs === null ? attempts >= MAX_ATTEMPTS && 'attempts_exhausted' : ageMs > MAX_AGE_MS && 'stale';
    if (dropReason) {
      this.reports.captureCriticalMessage('game save: dropped unsavable pending game', {
        level: 'error',
        tags: {
          'game.save_outcome': 'dropped',
          'game.drop_reason': dropReason,
          'game.mode': game.gameName?.[0] ?? 'unknown',
        },
        extra: {
          gameName: game.gameName,
          attempts,
          ageDays: ageMs === null ? null : Math.round(ageMs / 86_400_000),
          isSoundcheck: !!soundcheckOf(game),
          queueLength: this.waiting(userId).length,
        },
      });
      await this.removePendingGame(game, userId);
      return true;
    }
    if (entry) await this.settle(game, userId, this.queueOf(userId).add({ ...entry, dvAttempts: attempts }));
    return false;
  }

  /**
   * Whether the device keeps a finished game that the server may not have yet. What the server tells is then older than
   * what the device knows.
   */
  async hasUnsent(userId: number, matches: (game: PendingGame) => boolean = () => true): Promise<boolean> {
    await this.refresh(userId);
    return this.queueOf(userId).games().some(matches);
  }

  /** How long ago the game was played, by the server's clock. Null when its start can't be read. */
  pendingAgeMs(game: UnsavedGame): number | null {
    const seconds = Number(this.gameSortKey(game)) || Number(soundcheckOf(game)?.when_ts);
    return seconds > 0 && Number.isFinite(seconds) ? this.time.serverNew().valueOf() - seconds * 1000 : null;
  }

  isSameGame(entry: UnsavedGame, game: UnsavedGame): boolean {
    return gameIdOf(entry) === gameIdOf(game);
  }

  gameSortKey(game: UnsavedGame): string {
    return gameSortKey(game);
  }

  /** Loads the user's queue and hands it to the replay, once somebody subscribes. Emits the stored queue as text. */
  savePendingGames(userId: number, store = this.store): Observable<string | null> {
    return defer(async () => {
      await this.refresh(userId);
      const games = this.waiting(userId);
      if (this.isSignedIn(userId) && (games.length || !store.savingPendingGames)) store.savePendingGames$.next(games);
      return this.pendingGames(userId);
    });
  }

  /** The stored queue as text. Null when there is none, or when storage fails. */
  async pendingGames(userId: number): Promise<string | null> {
    return this.storage.getItem<string>(this.queueOf(userId).key).catch(() => null);
  }

  /** Shows a change of the queue at once and stores it. The first upload of the game ends with that. */
  private settle(game: UnsavedGame, userId: number, noted: Promise<void> | undefined): Promise<void> {
    const stored = Promise.resolve(noted).then(() => this.refresh(userId));
    this.uploads.get(lockOf(game, userId))?.(stored);
    this.uploads.delete(lockOf(game, userId));
    this.show(userId);
    return stored;
  }

  private async refresh(userId: number): Promise<void> {
    await this.queueOf(userId).sync();
    this.show(userId);
  }

  private show(userId: number): void {
    if (this.isSignedIn(userId)) this.store.pendingGameSaves = this.waiting(userId);
  }

  private waiting(userId: number): PendingGame[] {
    const games = this.queueOf(userId).games();
    return games.filter((game) => !this.uploads.has(lockOf(game, userId)));
  }

  private entryOf(game: UnsavedGame, userId: number): PendingGame | undefined {
    const games = this.queueOf(userId).games();
    return games.find((entry) => this.isSameGame(entry, game));
  }

  private isSignedIn(userId: number): boolean {
    return Number(this.store.user?.id) === Number(userId);
  }

  private queueOf(userId: number): StoredQueue {
    const id = Number(userId);
    const queue = this.queues.get(id) ?? new StoredQueue(id, this.storage, () => this.ui.storageDegraded);
    this.queues.set(id, queue);
    return queue;
  }

  // No screen asks for what follows yet

  /** Replaces the user's queue. */
  async storePendingGames(list: readonly PendingGame[], userId: number): Promise<void> {
    const queue = this.queueOf(userId);
    const left = this.waiting(userId).filter((entry) => !list.some((kept) => this.isSameGame(kept, entry)));
    await Promise.all([...left.map((game) => queue.remove(game)), ...list.map((game) => queue.add(game))]);
    await this.refresh(userId);
  }
}

const lockOf = (game: UnsavedGame, userId: number) => `${userId}_upload_${gameIdOf(game)}`;
