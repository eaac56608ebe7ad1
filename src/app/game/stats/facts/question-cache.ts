import type { SavedAnswer } from '#app/game/engine/saving/game-result';

/**
 * Answer times of each fact in whole milliseconds, the oldest first. The key of a fact with factors up to 20 is (left −
 * 1) + (right − 1) × 20; that of a fact of an extra table is (left − 1) + (right − 1) × 120 + 400.
 */
export type QuestionCache = Record<string, number[]>;

/** One mean time for each fact, under the same keys as in `QuestionCache`; 0 for a fact that was never answered. */
export type FlatHeatmap = Record<string, number>;

/** The number of facts with factors up to 20. A map with just so many entries has no extra tables. */
export const gridSize = 400;
export const gridSide = 20;
export const extraTables: readonly number[] = [25, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120];

/** Longest answer time that the statistics know, in milliseconds. */
export const longestAnswerDelay = 59_000;
const timesKept = 10;

export const factIndex = (left: number, right: number): number =>
  Math.max(left, right) <= gridSide ? left - 1 + (right - 1) * gridSide : left - 1 + (right - 1) * 120 + gridSize;

const emptyKeys: readonly number[] = [
  ...Array(gridSize).keys(),
  ...extraTables.flatMap((table) => {
    const factors = Array.from({ length: 12 }, (_, i) => i + 1);
    return [...factors.map((factor) => factIndex(table, factor)), ...factors.map((factor) => factIndex(factor, table))];
  }),
];

export const makeEmptyQuestionCache = (): QuestionCache => Object.fromEntries(emptyKeys.map((key) => [key, []]));

/** Adds the times of correct answers to plain multiplications. It fails when the cache holds anything but lists. */
export function addAnswerTimes(cache: QuestionCache, answers: readonly SavedAnswer[]): void {
  for (const { ok, in: time, question } of answers) {
    if (ok !== 'y' || question.operator !== '*') continue;
    const index = factIndex(question.left, question.right);
    const times = (cache[index] ??= []);
    if (!Array.isArray(times)) throw new Error(`No list of times at ${index}`);
    times.push(Math.min(Math.max(time, 0), longestAnswerDelay));
    if (times.length > timesKept) times.splice(0, times.length - timesKept);
  }
}

export const mean = (times: readonly number[]): number =>
  times.length ? times.reduce((sum, time) => sum + time, 0) / times.length : 0;

export const flattenQuestionCache = (cache: QuestionCache): FlatHeatmap =>
  Object.fromEntries(Object.entries(cache).map(([key, times]) => [key, mean(times) || 0]));

/**
 * Turns a stored heat map that has extra tables from lists of times into mean times. One without them stays as it is.
 */
export function averaged(map: QuestionCache | FlatHeatmap): QuestionCache | FlatHeatmap {
  const hasExtraTables = Object.keys(map).length > gridSize;
  return hasExtraTables && Array.isArray(map[0]) ? flattenQuestionCache(map as QuestionCache) : map;
}
