import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { WARMUP_PREFIX } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import { GameApi } from '#app/game/stats/game.api';

interface KeptScore {
  score: number;
  /** Milliseconds on the device's clock. */
  at: number;
}

const limitMs = 15_000;
/**
 * Milliseconds between the attempts to send a score. After the last one, it is sent when the pupil's progress is next
 * asked for.
 */
const pausesMs = [2000, 5000, 15_000, 30_000, 60_000];
/** Milliseconds for which a score is kept, for the next check has a warm-up of its own. */
const keptMs = 7 * 86_400_000;

/**
 * Sends the score of the multiplication check's warm-up. The device keeps it until the service has it, for without it
 * the service believes that the pupil hasn't begun.
 */
@Service()
export class WarmupScoreService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly gameApi = inject(GameApi);
  /**
   * The attempts that are under way, by user, so that on a shared tablet one pupil's score doesn't wait for another's.
   */
  private readonly sending = new Map<number, Promise<void>>();

  /** Saves a score. It never fails, and settles when the service has the score or can't be reached for now. */
  async save(score: number): Promise<void> {
    const userId = Number(this.store.user?.id);
    const kept: KeptScore = { score, at: Date.now() };
    await this.storage.setItem(keyOf(userId), kept).catch((failure) => console.warn('Warm-up not kept', failure));
    await this.send(userId, score);
  }

  /** Whether the pupil has done the warm-up without the service knowing it. If so, the score is sent again. */
  async isWaiting(userId: number): Promise<boolean> {
    const kept = await this.storage.getItem<KeptScore>(keyOf(userId)).catch(() => null);
    if (!kept || Date.now() - kept.at > keptMs) return false;
    void this.send(userId, kept.score);
    return true;
  }

  private send(userId: number, score: number): Promise<void> {
    const sent = this.sending.get(userId) ?? this.trySending(userId, score).finally(() => this.sending.delete(userId));
    this.sending.set(userId, sent);
    return sent;
  }

  private async trySending(userId: number, score: number): Promise<void> {
    for (const pause of [...pausesMs, 0]) {
      // The service takes the score for that of whoever is signed in, so this must still be its pupil.
      if (!this.store.isStillHere(userId)) return;
      try {
        await withTimeout(this.gameApi.saveMtcWarmupGame(score), 'warm-up', limitMs);
        await this.storage.removeItem(keyOf(userId));
        return;
      } catch (failure) {
        console.warn(`Warm-up not sent: ${errorToText(failure)}`);
        if (pause) await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
  }
}

const keyOf = (userId: number) => `${WARMUP_PREFIX}${userId}`;
