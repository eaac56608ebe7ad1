import { createMatrixForGarageQuestions } from '#app/game/stats/facts/heatmap-matrix';
import { lowestHeatmapTableFacts, type TableFact } from '#app/game/stats/facts/weakest-facts';

/**
 * The questions that a Garage game would choose. A stored heatmap may have a single mean time for a fact; the rule
 * needs a list.
 * @param tables the tables to choose from; none means every table
 * @param most how many multiplications to choose, each followed by its division; 0 for no limit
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
