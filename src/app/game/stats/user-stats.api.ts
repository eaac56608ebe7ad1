import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { DailyPlayStats } from '#app/core/domain/play/daily-play-stats';
import { answerOf } from '#app/core/net/clients/answer-of';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { type DayStat, type DayStatReply, dayStats } from '#app/core/domain/play/day-stat';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { serverClock } from '#app/core/state/server-clock';
import {
  averaged,
  type FlatHeatmap,
  flattenQuestionCache,
  type QuestionCache,
} from '#app/game/stats/facts/question-cache';

/** A pupil's heat maps over time. Their keys are Unix seconds in rising order. */
export interface HeatmapHistory {
  heatmaps: Record<string, QuestionCache | FlatHeatmap>;
  /** Set by the service when it has left some of the heat maps out. Nothing reads this or the next yet. */
  limited?: string;
  max?: number;
}

/** A day's figures, as the user API sends them. */
interface PlayedDay {
  id: number;
  secondsPlayed: number;
  numCorrect: number;
  numCoins: number;
}

const patienceMs = 6000;

/** Reads one pupil's statistics. */
@Service()
export class UserStatsApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly nest = inject(NestService);
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly offlineGames = inject(OfflineGamesService);

  heatmap(userId: number): Observable<FlatHeatmap> {
    return this.post('heatmap', { userId });
  }

  lastSeen(userId: number): Observable<{ lastSeen?: number } | null> {
    return this.post('lastSeen', { userId });
  }

  /** The pupil's latest answer times. Unlike `liveQuestionCache`, it rejects when it fails. */
  answerTimes(userId: number): Promise<QuestionCache | null> {
    return answerOf(this.post<QuestionCache | null>('liveQuestionCache2', { userId, raw: true }));
  }

  /**
   * The pupil's latest answer times. It never fails and doesn't keep a game waiting: when the service doesn't answer
   * soon, or doesn't know of the latest games yet, the signed-in user gets the device's copy. Anybody else gets null.
   */
  async liveQuestionCache(userId: number): Promise<QuestionCache | null> {
    const isAnother = () => !!this.store.user?.id && Number(this.store.user.id) !== Number(userId);
    try {
      const isAhead = !isAnother() && (await this.offlineGames.hasUnsent(userId));
      const kept = isAhead ? await this.storedCache() : null;
      if (kept) return kept;
      const cache = await withTimeout(this.answerTimes(userId), 'answer times', patienceMs);
      if (isAnother()) return cache;
      if (cache == null) return await this.storedCache();
      this.play2Store.questionCache = cache;
      return cache;
    } catch {
      return isAnother() ? null : this.storedCache();
    }
  }

  /** @param limited allows the service to leave some of the heat maps out */
  async heatmapHistory(userId: number, limited = false): Promise<HeatmapHistory> {
    if (this.store.offline) {
      const cache = await this.liveQuestionCache(userId);
      const now = serverClock.now() / 1000;
      return { heatmaps: { [Math.floor(now)]: cache ? flattenQuestionCache(cache) : {} }, limited: 'yes', max: now };
    }
    const body = { userId, increasedTablesVersion: true, limited };
    return this.formatToCompatibleQuestionCache(await answerOf(this.post('heatmapHistory2', body)));
  }

  /** Changes the history: each heat map becomes a record, and one with extra tables a record of mean times. */
  formatToCompatibleQuestionCache(history: HeatmapHistory): HeatmapHistory {
    for (const [time, entry] of Object.entries(history.heatmaps)) {
      const map: QuestionCache | FlatHeatmap = typeof entry === 'string' ? JSON.parse(entry) : entry;
      history.heatmaps[time] = averaged(map);
    }
    return history;
  }

  /**
   * What a pupil has played day by day between two times in Unix seconds. `legacy` gives the full statistics of each
   * day, otherwise there are only the time, the correct answers and the coins.
   */
  daystatHistory(userId: number, startTs: number, endTs: number, legacy: true): Promise<DayStat[]>;
  daystatHistory(userId: number, startTs: number, endTs: number, legacy?: false, orgId?: number): Promise<PlayedDay[]>;
  async daystatHistory(
    userId: number,
    startTs: number,
    endTs: number,
    legacy = false,
    orgId?: number,
  ): Promise<DayStat[] | PlayedDay[]> {
    if (!legacy) return this.nest.get(`userstats/daystat/history/${userId}`, { startTs, endTs, orgId });
    const body = { userId, startTS: startTs, endTS: endTs };
    return answerOf(this.post<DayStatReply>('daystatHistory', body).pipe(map((reply) => dayStats(reply))));
  }

  private post<T>(func: string, body: unknown): Observable<T> {
    return this.qlvoApi.post<T>('read', body, 'UserStats', func);
  }

  private async storedCache(): Promise<QuestionCache | null> {
    return (this.play2Store.questionCache as Promise<QuestionCache | null>).catch(() => null);
  }

  // No screen asks for what follows yet

  dailyPlay(): Promise<DailyPlayStats> {
    return this.nest.get('userstats/daily-play');
  }

  usersAvgHeatmap(userIds: readonly number[]): Promise<unknown> {
    return this.nest.get('userstats/usersAvgHeatmap', { userIds });
  }

  /** The scores of the pupil's first ten Studio games, by Unix seconds. */
  first10Studio(userId: number): Observable<Record<string, number>> {
    return this.post('first10Studio', { userId });
  }

  paperData(userId: number): Observable<unknown> {
    return this.post('paperData', { userId });
  }

  tableBreakdownHistory(userId: number): Observable<unknown> {
    return this.post('tableBreakdownHistory', { userId });
  }
}
