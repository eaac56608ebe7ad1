import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { mean } from '#app/game/stats/facts/question-cache';
import { tablesToTwenty } from '#app/game/stats/heatmap/grid/shown-tables';

export interface TableSpeed {
  table: number;
  /** Mean time for an answer, in seconds. */
  speed: string;
}

/**
 * How fast a pupil answers in each of these tables, in the order in which tables are learnt. Those above 20 come
 * first. Facts without any answers don't count.
 */
export function tableSpeeds(tables: readonly { table: number }[], matrix: HeatmapMatrix): TableSpeed[] {
  return tables
    .toSorted((one, other) => tablesToTwenty.indexOf(Number(one.table)) - tablesToTwenty.indexOf(Number(other.table)))
    .map(({ table }) => {
      const means = Object.values(matrix[table] ?? {}).flatMap(({ data }) =>
        Array.isArray(data) && data.length ? mean(data) : [],
      );
      return { table, speed: means.length ? (Math.round(mean(means)) / 1000).toFixed(2) : 'No speed' };
    });
}
