import { tablesToTwenty } from '#app/game/stats/heatmap/grid/shown-tables';
import type { HeatmapMatrix } from './heatmap-matrix';
import { extraTables, mean } from './question-cache';

/** A fact chosen for practice. */
export interface TableFact {
  left: number;
  right: number;
  operator: '*' | '/';
  /** Mean answer time in milliseconds, 0 when never answered. */
  heat: number;
}

type Fact = Omit<TableFact, 'operator'>;

/** All tables in the order in which they are learnt. */
const learningOrder = [...tablesToTwenty, ...extraTables];

/** Facts are taken by their mean times in milliseconds: first those from this bound on, then band by band below it. */
const firstBound = 5000;
const band = 1000;

/** How many facts to practise, depending on the pupil's slowest mean time in milliseconds: the faster, the more. */
function targetFor(heat: number): number {
  if (!heat || heat >= 5000) return 6;
  if (heat >= 4000) return 9;
  if (heat >= 3000) return 18;
  if (heat >= 2000) return 36;
  return heat >= 1000 ? 72 : 144;
}

/**
 * The facts that the pupil most needs to practise, each followed by its division. Unanswered and slow ones come first.
 * @param tables to choose from; every table when missing
 */
export function lowestHeatmapTableFacts(
  tables: readonly number[] | null | undefined,
  matrix: HeatmapMatrix | null | undefined,
  multiplicationOnly = false,
): TableFact[] {
  if (!matrix) return [];
  const asked = tables?.length ? learningOrder.filter((table) => tables.includes(table)) : learningOrder;
  const candidates = factsOf(asked, matrix);
  const chosen: Fact[] = [];
  let target = 6;
  for (let bound = firstBound; bound > 0 && chosen.length < target; bound -= band) {
    const slow = candidates.filter(({ heat }) =>
      bound === firstBound ? !heat || heat >= bound : heat >= bound && heat < bound + band,
    );
    if (!chosen.length) {
      if (slow.length) target = targetFor(slow[0].heat);
      else if (bound === band) target = 144;
    }
    chosen.push(...slow.slice(0, target - chosen.length));
  }
  if (chosen.length < target) {
    const rest = candidates.filter((fact) => fact.heat && !chosen.includes(fact)).toSorted((a, b) => b.heat - a.heat);
    chosen.push(...rest.slice(0, target - chosen.length));
  }
  return chosen.flatMap(({ left, right, heat }): TableFact[] => {
    const multiplication: TableFact = { left, right, operator: '*', heat };
    return multiplicationOnly
      ? [multiplication]
      : [multiplication, { left: left * right, right: left, operator: '/', heat }];
  });
}

function factsOf(tables: readonly number[], matrix: HeatmapMatrix): Fact[] {
  const facts = new Map<string, Fact>();
  const add = (left: number, right: number) => {
    const cell = matrix[left]?.[right];
    const key = `${left}x${right}`;
    if (cell && !facts.has(key)) facts.set(key, { left, right, heat: Array.isArray(cell.data) ? mean(cell.data) : 0 });
  };
  for (const table of tables) {
    for (let factor = 1; factor <= 12; factor++) add(table, factor);
    for (let factor = 1; factor <= 12; factor++) add(factor, table);
  }
  return [...facts.values()];
}
