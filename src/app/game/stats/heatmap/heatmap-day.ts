import { type FlatHeatmap, gridSize, mean, type QuestionCache } from '#app/game/stats/facts/question-cache';
import type { TableBreakdown } from '#app/game/stats/facts/table-breakdown';
import type { HeatmapHistoryDay, StatsService } from '#app/game/stats/stats.service';

/** A day of a history. Its breakdown is worked out when it is first needed, unless its owner brings one. */
export type HeatmapDay = HeatmapHistoryDay & { breakdown?: TableBreakdown };

/**
 * The mean time of each fact. Matrix and breakdown find facts by their place, so every fact up to 20 × 20 gets an
 * entry.
 */
export function meanTimes(raw: QuestionCache | FlatHeatmap | readonly number[]): FlatHeatmap {
  const times: FlatHeatmap = {};
  for (let index = 0; index < gridSize; index++) times[index] = 0;
  for (const [index, time] of Object.entries(raw)) times[index] = (Array.isArray(time) ? mean(time) : time) || 0;
  return times;
}

export function breakdownOf(day: HeatmapDay, stats: StatsService): TableBreakdown {
  return (day.breakdown ??= stats.convertHeatmapToTableBreakdown(meanTimes(day.raw)));
}
