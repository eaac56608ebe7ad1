import { extraTables } from '#app/game/stats/facts/question-cache';

/** The tables in the order in which they are learnt, or rising. */
export type HeatmapView = 'group' | 'basic';

/** Four groups: 10 2 5, 3 4 8, 6 7 9, 11 12. */
export const groupedTables: readonly number[] = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];
const basicTables = groupedTables.toSorted((a, b) => a - b);

const beyondTwelve = {
  twelve: [],
  twenty: [13, 14, 15, 16, 17, 18, 19, 20],
  aboveTwenty: [20, ...extraTables],
} as const;

export type HeatmapRange = keyof typeof beyondTwelve;

/** @param only without it, every table of the range */
export function shownTables(view: HeatmapView, range: HeatmapRange, only?: readonly number[] | null): number[] {
  const tables = [...(view === 'basic' ? basicTables : groupedTables), ...beyondTwelve[range]];
  return only ? tables.filter((table) => only.map(Number).includes(table)) : tables;
}
