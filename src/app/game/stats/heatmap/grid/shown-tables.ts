import { extraTables } from '#app/game/stats/facts/question-cache';

/** "group" has the tables in the order in which they are learnt, "basic" from 2 upwards. */
export type HeatmapView = 'group' | 'basic';

/** The tables in the order in which they are learnt, which makes four groups: 10 2 5, 3 4 8, 6 7 9, 11 12. */
export const groupedTables: readonly number[] = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];
const basicTables = groupedTables.toSorted((a, b) => a - b);

const beyondTwelve = {
  twelve: [],
  twenty: [13, 14, 15, 16, 17, 18, 19, 20],
  aboveTwenty: [20, ...extraTables],
} as const;

/** The tables up to 20 in the order in which they are learnt. */
export const tablesToTwenty: readonly number[] = [...groupedTables, ...beyondTwelve.twenty];

export type HeatmapRange = keyof typeof beyondTwelve;

/**
 * The tables that a heatmap shows, in their order.
 * @param only limits them to these
 */
export function shownTables(view: HeatmapView, range: HeatmapRange, only?: readonly number[] | null): number[] {
  const tables = [...(view === 'basic' ? basicTables : groupedTables), ...beyondTwelve[range]];
  return only ? tables.filter((table) => only.map(Number).includes(table)) : tables;
}
