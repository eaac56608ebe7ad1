import { inject, Service } from '@angular/core';
import { AppStore, type MtcUserStatus } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { finishedCheckKey, type GameResult } from '#app/game/engine/saving/game-result';
import { WarmupScoreService } from '#app/game/engine/saving/warmup-score.service';

/** From this progress on the warm-up has been played, and from `checkDone` on the check. */
export const warmupDone = 50;
export const checkDone = 100;

/** What this device knows of a check that the service may not have heard of yet. */
@Service()
export class FinishedCheckService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly warmupScore = inject(WarmupScoreService);

  /**
   * Whether the pupil has just taken the check. True for a few minutes afterwards, in every tab, and for as long as the
   * result waits to be sent.
   */
  async hasCompletedMtc(userId: number): Promise<boolean> {
    const key = finishedCheckKey(userId);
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

  /**
   * The pupil's progress as the service gave it, corrected where the device knows of a warm-up that the service
   * doesn't.
   */
  async withWarmup(userId: number, status: MtcUserStatus): Promise<MtcUserStatus> {
    const isBefore = status.active && status.progress < warmupDone;
    return isBefore && (await this.warmupScore.isWaiting(userId)) ? { ...status, progress: warmupDone } : status;
  }

  private isWaiting(): boolean {
    return this.store.pendingGameSaves.some((game) => (game as Partial<GameResult>).scGame?.is_mtc);
  }
}
