import { createMatrixForGarageQuestions } from '#app/game/stats/facts/heatmap-matrix';
import { lowestHeatmapTableFacts, type TableFact } from '#app/game/stats/facts/weakest-facts';

/**
 * What a Garage game would drill. A stored heatmap may hold one mean time for a fact where the rule reads a list.
 * @param tables none for every table
 * @param most multiplications, each followed by its division; 0 for all that the rule chooses
 */
export function weakFacts(
  heatmap: Readonly<Record<string, number | number[]>>,
  tables: readonly number[],
  most: number,
): TableFact[] {
  const times = Object.entries(heatmap).map(([fact, time]) => [fact, Array.isArray(time) ? time : time ? [time] : []]);
  const facts = lowestHeatmapTableFacts(tables, createMatrixForGarageQuestions(Object.fromEntries(times)));
  return most > 0 ? facts.slice(0, 2 * most) : facts;
}
