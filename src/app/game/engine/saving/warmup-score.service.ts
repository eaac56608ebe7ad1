import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { GameApi } from '#app/game/stats/game.api';

interface KeptScore {
  score: number;
  /** Milliseconds on the device's clock. */
  at: number;
}

const limitMs = 15_000;
/** Until then a score is tried again and again; later when the pupil's standing is next asked for. */
const pausesMs = [2000, 5000, 15_000, 30_000, 60_000];
/** The next check has a warm-up of its own. */
const keptMs = 7 * 86_400_000;

/**
 * Sends the score of the multiplication check's warm-up. The device keeps it until the service has it: to the service a
 * pupil without a score has not begun.
 */
@Service()
export class WarmupScoreService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly gameApi = inject(GameApi);
  /** By user: on a shared tablet the next pupil doesn't wait for the one before. */
  private readonly sending = new Map<number, Promise<void>>();

  /** Done when the service has the score, or can't be reached for now. Never fails. */
  async save(score: number): Promise<void> {
    const userId = Number(this.store.user?.id);
    const kept: KeptScore = { score, at: Date.now() };
    await this.storage.setItem(keyOf(userId), kept).catch((failure) => console.warn('Warm-up not kept', failure));
    await this.send(userId, score);
  }

  /** Whether the pupil has warmed up and the service doesn't know it yet. It is told again. */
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
      // The call goes to whoever is signed in.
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

const keyOf = (userId: number) => `mtc-warmup/${userId}`;
