import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameResult } from '#app/game/engine/saving/game-result';

/** Progress from which on the warm-up is played, and the check. */
export const warmupDone = 50;
export const checkDone = 100;

/** What this device knows of a finished check that the service may still call open. */
@Service()
export class FinishedCheckService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);

  /** True for a few minutes after a check, in every tab, and for as long as its result waits to be sent. */
  async hasCompletedMtc(userId: number): Promise<boolean> {
    const key = `mtc/${userId}`;
    try {
      const record = await this.storage.getItem<{ expiry: string }>(key);
      if (record && new Date(record.expiry).getTime() >= Date.now()) return true;
      if (this.isWaiting()) return true;
      if (record) await this.storage.removeItem(key);
    } catch (failure) {
      console.warn('No record of a finished check could be read', failure);
    }
    return false;
  }

  private isWaiting(): boolean {
    return this.store.pendingGameSaves.some((game) => (game as Partial<GameResult>).scGame?.is_mtc);
  }
}
