import { DestroyRef, inject, Service } from '@angular/core';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore, type UserStatsRecord } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { OfflineModeAuth3Service } from './offline-mode-auth3.service';
import { OfflineModeService } from './offline-mode.service';

/** What one tab tells the others. */
interface Figures {
  userId: number;
  userStats: UserStatsRecord;
}

/**
 * Keeps all copies on this device of the signed-in user's figures. A reload, and a sign-in without a connection, begin
 * with them, so save them after each change of coins, speeds or last games. All tabs share the copies, so each tab takes
 * over what another one saves.
 */
@Service()
export class StatsCopiesService {
  private readonly store = inject(AppStore);
  private readonly summaries = inject(SummaryCache);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly offlineAuth3 = inject(OfflineModeAuth3Service);
  private readonly family = inject(FamilyStore);

  /** The other tabs; older browsers have no way to tell them. */
  private readonly tabs = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel('figures');

  constructor() {
    this.tabs?.addEventListener('message', ({ data }: MessageEvent<Figures>) => {
      if (this.store.isStillHere(data.userId)) this.store.userStats = { ...this.store.userStats, ...data.userStats };
    });
    inject(DestroyRef).onDestroy(() => this.tabs?.close());
  }

  /** Resolves when the copies of the latest change are written. */
  saved: Promise<void> = Promise.resolve();

  save(): Promise<void> {
    return (this.saved = this.write());
  }

  /** A copy that can't be written is only logged: the figures themselves are safe. */
  private async write(): Promise<void> {
    const { user, userStats } = this.store;
    if (user) this.tabs?.postMessage({ userId: user.id, userStats } satisfies Figures);
    this.family.noteOwn();
    try {
      await Promise.all([
        this.offlineMode.saveOfflineUserStats(userStats),
        this.offlineAuth3.saveAuth3UserStats(userStats),
        this.summaries.updateUserStats(Number(user?.id), userStats),
      ]);
    } catch (failure) {
      console.warn('Statistics not kept on the device', failure);
    }
  }
}
