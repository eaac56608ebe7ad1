import { inject, Service } from '@angular/core';
import { defer, type Observable, Subject } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { GAME_QUEUE_SUFFIX } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import type { PendingGame, UnsavedGame } from './pending-game';

const MAX_AGE_MS = 14 * 86_400_000;
/** A connection that hangs may take minutes to break: from then on a replay may send the game again. */
export const UPLOAD_LIMIT_MS = 60_000;
/** For games whose age can't be read. */
const MAX_ATTEMPTS = 25;

/** One user's games that are not on the server yet, as this run of the client knows them. */
interface UserGames {
  waiting: PendingGame[];
  /** On their way to the server: kept on the device, but not offered to a replay. */
  uploading: { game: UnsavedGame; since: number }[];
  /** Saved or dropped since the device's copy was last written. */
  gone: UnsavedGame[];
}

const keyOf = (userId: number) => `${userId}${GAME_QUEUE_SUFFIX}`;

/**
 * Keeps finished games until the server has them, each with the user who played it: through reloads, logouts
 * and changes of user. `AppStore.pendingGameSaves` shows the signed-in user's queue; change it only from here.
 *
 * Every change goes to the browser's local storage first: that is done before a reload can cut it short. The
 * key-value store follows, one change after the other; each reads what is there and adds to it, so that nothing
 * is lost that another tab or an earlier run has left. Then local storage is free again. While the database is out
 * of order, local storage keeps the queue: the database may be back at the next start, without what was written
 * in its stead.
 */
@Service()
export class OfflineGamesService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly ui = inject(UiStore);
  private readonly time = inject(TimeService);
  private readonly reports = inject(ErrorReportService);
  private readonly users = new Map<number, UserGames>();
  private lastWrite: Promise<unknown> = Promise.resolve();

  /** Baseline games that could not be uploaded. */
  readonly baselineError$ = new Subject<UnsavedGame>();

  /** Call before an upload: a reload in the middle of it then loses nothing. */
  keepDuringUpload(game: UnsavedGame, userId: number): Promise<void> {
    const games = this.of(userId);
    if (!games.waiting.some((entry) => this.isSameGame(entry, game))) {
      games.uploading = [...this.othersUploading(games, game), { game, since: Date.now() }];
      games.gone = this.without(games.gone, game);
    }
    return this.write(userId);
  }

  /** Call after a failed upload. A game that is queued already keeps its count of attempts. */
  addPendingGames(game: UnsavedGame, userId: number): Promise<void> {
    const games = this.of(userId);
    const known = games.waiting.find((entry) => this.isSameGame(entry, game));
    games.uploading = this.othersUploading(games, game);
    games.gone = this.without(games.gone, game);
    this.setWaiting(userId, [...this.without(games.waiting, game), { ...game, dvAttempts: known?.dvAttempts ?? 0 }]);
    return this.write(userId);
  }

  /** Call when the server has answered: the game is saved, or will never be. */
  removePendingGame(game: UnsavedGame, userId: number): Promise<void> {
    const games = this.of(userId);
    games.uploading = this.othersUploading(games, game);
    games.gone = [...this.without(games.gone, game), game];
    this.setWaiting(userId, this.without(games.waiting, game));
    return this.write(userId);
  }

  /**
   * Counts a failed replay. A game that can't succeed any more is dropped and reported.
   * @returns whether it was dropped
   */
  async recordFailedAttempt(game: UnsavedGame, userId: number): Promise<boolean> {
    const { waiting } = this.of(userId);
    const attempts = (waiting.find((entry) => this.isSameGame(entry, game))?.dvAttempts ?? 0) + 1;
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
          queueLength: waiting.length,
        },
      });
      await this.removePendingGame(game, userId);
      return true;
    }
    this.setWaiting(
      userId,
      waiting.map((entry) => (this.isSameGame(entry, game) ? { ...entry, dvAttempts: attempts } : entry)),
    );
    await this.write(userId);
    return false;
  }

  /** On the server's clock; null when the start of the game can't be read. */
  pendingAgeMs(game: UnsavedGame): number | null {
    const seconds = Number(this.gameSortKey(game)) || Number(soundcheckOf(game)?.when_ts);
    return seconds > 0 && Number.isFinite(seconds) ? this.time.serverNew().valueOf() - seconds * 1000 : null;
  }

  isSameGame(entry: UnsavedGame, game: UnsavedGame): boolean {
    const soundcheck = soundcheckOf(game);
    if (soundcheck) return soundcheckOf(entry)?.when_ts === soundcheck.when_ts;
    return entry.gameName === game.gameName;
  }

  /** The start time in the game's name. */
  gameSortKey(game: UnsavedGame): string {
    return game.gameName?.split('-')[1] ?? '';
  }

  /** Replaces the user's queue. */
  storePendingGames(list: readonly PendingGame[], userId: number): Promise<void> {
    const games = this.of(userId);
    const left = games.waiting.filter((entry) => !list.some((kept) => this.isSameGame(kept, entry)));
    games.gone = [...games.gone, ...left];
    this.setWaiting(userId, list);
    return this.write(userId);
  }

  /** Loads the user's queue and hands it to the replay, once subscribed to. Emits the stored text. */
  savePendingGames(userId: number, store = this.store): Observable<string | null> {
    return defer(async () => {
      await this.lastWrite;
      const text = await this.pendingGames(userId);
      const games = this.of(userId);
      const since = Date.now() - UPLOAD_LIMIT_MS;
      const [hanging, uploading] = [true, false].map((late) =>
        games.uploading.filter((upload) => upload.since < since === late),
      );
      games.uploading = uploading;
      const stored = [...hanging.map(queued), ...parse(text), ...parse(readJournal(userId))];
      const list = this.merged(games, stored).filter(
        (entry) => !uploading.some(({ game }) => this.isSameGame(game, entry)),
      );
      if (!list.length && store.savingPendingGames) return text;
      this.setWaiting(userId, list);
      if (Number(store.user?.id) === Number(userId)) store.savePendingGames$.next(store.pendingGameSaves);
      return text;
    });
  }

  /** The stored queue as text; none also when storage fails. */
  async pendingGames(userId: number): Promise<string | null> {
    return this.storage.getItem<string>(keyOf(userId)).catch(() => null);
  }

  private of(userId: number): UserGames {
    const id = Number(userId);
    const games = this.users.get(id) ?? { waiting: [], uploading: [], gone: [] };
    this.users.set(id, games);
    return games;
  }

  private othersUploading(games: UserGames, game: UnsavedGame): UserGames['uploading'] {
    return games.uploading.filter((upload) => !this.isSameGame(upload.game, game));
  }

  private without<T extends UnsavedGame>(list: readonly T[], game: UnsavedGame): T[] {
    return list.filter((entry) => !this.isSameGame(entry, game));
  }

  private setWaiting(userId: number, list: readonly PendingGame[]): void {
    const games = this.of(userId);
    games.waiting = this.sorted(list);
    if (Number(this.store.user?.id) === Number(userId)) this.store.pendingGameSaves = games.waiting;
  }

  private sorted(list: readonly PendingGame[]): PendingGame[] {
    const key = (game: PendingGame) => this.gameSortKey(game);
    return list.toSorted((a, b) => (key(a) < key(b) ? -1 : Number(key(a) > key(b))));
  }

  /** What this run knows, and what else was stored. */
  private merged(games: UserGames, stored: readonly PendingGame[]): PendingGame[] {
    const list = [...games.waiting, ...games.uploading.map(queued)];
    for (const entry of stored) {
      if (![...list, ...games.gone].some((game) => this.isSameGame(game, entry))) list.push(entry);
    }
    return this.sorted(list);
  }

  private write(userId: number): Promise<void> {
    const games = this.of(userId);
    writeJournal(userId, this.merged(games, parse(readJournal(userId))));
    const write = this.lastWrite.then(() => this.persist(userId, games));
    this.lastWrite = write;
    return write;
  }

  private async persist(userId: number, games: UserGames): Promise<void> {
    if (this.ui.storageDegraded) return;
    const { gone } = games;
    const key = keyOf(userId);
    try {
      const text = await this.storage.getItem<string>(key);
      const stored = parse(text);
      if (text && !stored.length && text !== '[]') await this.storage.setItem(`damaged_${key}`, text);
      const journal = readJournal(userId);
      const list = this.merged(games, [...stored, ...parse(journal)]);
      await (list.length ? this.storage.storeJson(key, list) : this.storage.removeItem(key));
      // unless a change has come meanwhile, here or in another tab
      if (readJournal(userId) === journal) writeJournal(userId, []);
      games.gone = games.gone.filter((game) => !gone.includes(game));
    } catch (failure) {
      console.warn('[OfflineGames] failed to persist pending games:', errorToText(failure));
    }
  }
}

const queued = ({ game }: { game: UnsavedGame }): PendingGame => ({ dvAttempts: 0, ...game });

const soundcheckOf = (game: UnsavedGame) => game.scGame ?? game.soundcheckGame;

/** A damaged text counts as an empty queue. */
function parse(text: string | null): PendingGame[] {
  try {
    const list: unknown = JSON.parse(text || '[]');
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

function readJournal(userId: number): string | null {
  try {
    return localStorage.getItem(keyOf(userId));
  } catch {
    return null;
  }
}

function writeJournal(userId: number, list: readonly PendingGame[]): void {
  try {
    if (list.length) localStorage.setItem(keyOf(userId), JSON.stringify(list));
    else localStorage.removeItem(keyOf(userId));
  } catch {
    // full or blocked: the key-value store has its own room
  }
}
