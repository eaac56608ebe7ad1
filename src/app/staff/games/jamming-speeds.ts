import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { mean } from '#app/game/stats/facts/question-cache';

/** The tables in the order in which pupils learn them. Any other table comes before these. */
const tableOrder = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20];

export interface TableSpeed {
  table: number;
  /** Mean time for an answer, in seconds. */
  speed: string;
}

/** How fast a pupil answers in each of these tables. Facts without any answers don't count. */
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
