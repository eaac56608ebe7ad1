import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { mean } from '#app/game/stats/facts/question-cache';

/** As tables are learnt. What isn't here stands before them. */
const tableOrder = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20];

export interface TableSpeed {
  table: number;
  /** Seconds for an answer. */
  speed: string;
}

/** How fast a pupil answers these tables, over the facts that have answers. */
export function tableSpeeds(tables: readonly { table: number }[], matrix: HeatmapMatrix): TableSpeed[] {
  return tables
    .toSorted((one, other) => tableOrder.indexOf(Number(one.table)) - tableOrder.indexOf(Number(other.table)))
    .map(({ table }) => {
      const means = Object.values(matrix[table] ?? {}).flatMap(({ data }) =>
        Array.isArray(data) && data.length ? mean(data) : [],
      );
      return { table, speed: means.length ? (Math.round(mean(means)) / 1000).toFixed(2) : 'No speed' };
    });
}
