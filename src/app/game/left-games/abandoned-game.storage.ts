import { inject, Service } from '@angular/core';
import { whenIdle } from '#app/core/display/frames';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { StorageService } from '#app/core/storage/storage.service';
import { lock } from '#app/core/storage/tab-lock';
import { END_STAGES, type TrackedGame } from './tracked-game';

const STORAGE_PREFIX = 'tracked_game_';
const RETENTION_DAYS = 7;
const dayMs = 86_400_000;

/**
 * Keeps the tracked games on the device. Its operations run one after another, so that a slow write can't undo a later
 * removal.
 */
@Service()
export class AbandonedGameStorage {
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private last: Promise<unknown> = Promise.resolve();
  /** The game that is about to be written. `drop` ends this without writing. */
  private unsaved: { game: TrackedGame; saved: Promise<void>; drop(): void } | null = null;

  getGameKey({ userId, startTime }: Pick<TrackedGame, 'userId' | 'startTime'>): string {
    return `${STORAGE_PREFIX}${userId}_${startTime}`;
  }

  /**
   * Writes the game once the device has time for it, since a game changes with every answer; it is written as it is
   * then.
   */
  saveGame(game: TrackedGame): Promise<void> {
    if (this.unsaved?.game !== game) {
      let drop = () => undefined as void;
      const dropped = new Promise<boolean>((resolve) => (drop = () => resolve(true)));
      const write = async () => {
        if (await Promise.race([dropped, whenIdle().then(() => false)])) return;
        this.unsaved = null;
        await this.storage.storeJson(this.getGameKey(game), game);
      };
      this.unsaved = { game, saved: this.inTurn(write), drop };
    }
    return this.unsaved.saved;
  }

  /** Removes the game without waiting for a quiet moment: whoever reloads the page now must not find it. */
  removeGame(game: TrackedGame): Promise<void> {
    if (this.unsaved?.game === game) {
      this.unsaved.drop();
      this.unsaved = null;
    }
    return this.inTurn(() => this.storage.removeItem(this.getGameKey(game)));
  }

  async clearGames(games: readonly TrackedGame[]): Promise<void> {
    for (const game of games) await this.removeGame(game);
  }

  /**
   * The signed-in user's games that were left behind. A game that is being played in another tab stays there; anything
   * else that lies under this user's keys is removed.
   */
  loadAbandonedGames(): Promise<TrackedGame[]> {
    return this.inTurn(async () => {
      const own = `${STORAGE_PREFIX}${this.store.user?.id ?? 0}_`;
      const now = serverClock.now();
      const games: TrackedGame[] = [];
      for (const key of await this.storage.getKeys()) {
        if (!key.startsWith(own)) continue;
        const unlock = await lock(key);
        if (!unlock) continue;
        unlock();
        const game = await this.storage.getJson<TrackedGame>(key).catch(() => null);
        if (this.isValidAbandonedGame(game, now, RETENTION_DAYS * dayMs)) games.push(game);
        else await this.storage.removeItem(key);
      }
      return games;
    });
  }

  isValidAbandonedGame(game: TrackedGame | null, now: number, retentionMs: number): game is TrackedGame {
    return (
      !!game && now - game.lastActivity < retentionMs && game.stage !== 'countdown' && !END_STAGES.includes(game.stage)
    );
  }

  private inTurn<T>(operation: () => Promise<T>): Promise<T> {
    const result = this.last.then(operation);
    this.last = result.catch(() => undefined);
    return result;
  }
}
