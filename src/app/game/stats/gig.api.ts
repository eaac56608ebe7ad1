import { inject, Service } from '@angular/core';
import { slugOfGame } from '#app/core/config/game-mode-names';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { UnsavedGame } from '#app/core/session/offline/pending-game';
import { AppStore } from '#app/core/state/app.store';
import { type GigSettings, Play2Store } from '#app/core/storage/play2.store';
import { isOfThisMonth } from './next-gig-date';

/** Milliseconds that the start of a gig waits at most for each of the service's answers. */
const patienceMs = 6000;

export interface UserGigSettings extends GigSettings {
  /** Whether a gig is open to the pupil. */
  enabled?: boolean;
}

/** Fetches a pupil's gig settings, the configuration of the gig, and the last gig played. */
@Service()
export class GigApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly offlineGames = inject(OfflineGamesService);

  /**
   * A user's gig settings. When the service doesn't answer, or doesn't know of the latest gig yet, the device's copy
   * serves for the signed-in user; for anybody else there is none.
   */
  async userGigSettings(userId = this.store.user?.id): Promise<UserGigSettings | null> {
    const isOwn = () => Number(userId) === Number(this.store.user?.id);
    const isGig = ({ gameName }: UnsavedGame) => slugOfGame(gameName?.charAt(0) ?? '') === 'gig';
    const waits = isOwn() && (await this.offlineGames.hasUnsent(Number(userId), isGig));
    const kept = waits ? await this.kept() : null;
    if (kept) return kept;
    const answer = this.post<UserGigSettings | null>('read', 'userGigSettings', { userId });
    const settings = await withTimeout(answer, 'gig settings', patienceMs).catch(() => null);
    if (!isOwn()) return settings;
    if (!settings) return this.kept();
    const isOff = !settings.enabled && !isOfThisMonth(settings.last_played_at);
    this.play2Store.userGigSettings = { ...settings, isOff };
    return settings;
  }

  /** The levels and the length of a gig, as a JSON text. */
  async gigGameConfig(): Promise<string | null> {
    const answer = this.post<string | null>('read', 'gigGameConfig', { userId: this.store.user?.id });
    const config = await withTimeout(answer, 'gig configuration', patienceMs).catch(() => null);
    if (!config) return this.play2Store.gigGameConfig.catch(() => null);
    this.play2Store.gigGameConfig = config;
    return config;
  }

  lastGamelog(userId: number): Promise<{ correct_count: number } | null> {
    return this.post('read', 'lastGamelog', { userId });
  }

  delete(clientGameCreatedAt: number, userId: number): Promise<unknown> {
    return this.post('remove', 'delete', { clientGameCreatedAt, userId });
  }

  /**
   * The device's copy. A pupil who could play no more gigs in one month can in the next, unless gigs are switched off.
   */
  private async kept(): Promise<UserGigSettings | null> {
    const kept: UserGigSettings | null = await this.play2Store.userGigSettings.catch(() => null);
    return kept && { ...kept, enabled: kept.enabled || !(kept.isOff || isOfThisMonth(kept.last_played_at)) };
  }

  private post<T>(effect: Effect, func: string, body: unknown): Promise<T> {
    return answerOf(this.qlvoApi.post<T>(effect, body, 'Gig', func));
  }

  // No screen asks for what follows yet

  classGigAnswers(timestamps: readonly number[], userIds: readonly number[]): Promise<unknown> {
    return this.post('read', 'classGigAnswers', { userIds, timestamps });
  }
}
