/*
 * Gets heatmap data for a pupil or a class, from the server or the device, and has StatsService
 * turn it into a list of days. Whatever the source, the data first takes the form of a history
 * keyed by time, so callers get the same kind of result.
 */
import { inject, Service } from '@angular/core';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { Play2Store } from '#app/core/storage/play2.store';
import type { QuestionCache } from '#app/game/stats/facts/question-cache';
import { StatsService } from '#app/game/stats/stats.service';
import { type HeatmapHistory, UserStatsApi } from '#app/game/stats/user-stats.api';
import type { HeatmapDay } from './heatmap-day';

/** Fetches the days that a heatmap can show, from the oldest to the newest. */
@Service()
export class HeatmapDaysService {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly stats = inject(StatsService);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly bandApi = inject(BandApi);

  async ofUser(userId: number): Promise<HeatmapDay[]> {
    return this.stats.buildHeatmapHistory(await this.userStatsApi.heatmapHistory(userId));
  }

  /** The present day alone, from the latest answers. Those of the signed-in user are on the device. */
  async live(userId: number): Promise<HeatmapDay[]> {
    // Without a signed-in user this compares with NaN, which equals nothing, so the server is
    // asked.
    const isOwn = userId === Number(this.store.user?.id);
    // A failed read counts as no stored answers and falls through to the server.
    const stored = isOwn ? ((await this.play2Store.questionCache.catch(() => null)) as QuestionCache | null) : null;
    const cache = stored ?? (await this.userStatsApi.liveQuestionCache(userId));
    // The history is keyed by Unix seconds, hence the division of the clock's milliseconds.
    // Without any answers the day still exists, but is empty.
    return this.stats.buildHeatmapHistory({ heatmaps: { [Math.floor(serverClock.now() / 1000)]: cache ?? {} } });
  }

  async ofBand(bandId: number): Promise<HeatmapDay[]> {
    const history = (await this.bandApi.heatmap(bandId)) as HeatmapHistory | null;
    // Throwing puts the caller's resource in its error state, where an empty list would pass for a
    // class without answers.
    if (!history?.heatmaps) throw new Error('The class has no heatmap history');
    return this.stats.buildHeatmapHistory(this.userStatsApi.formatToCompatibleQuestionCache(history));
  }
}
