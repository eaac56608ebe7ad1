import type { SavedAnswer } from '#app/game/engine/saving/game-result';

/**
 * Answer times of each fact in whole milliseconds, oldest first. A fact of factors up to 20 lies at
 * (left − 1) + (right − 1) × 20, one of an extra table at (left − 1) + (right − 1) × 120 + 400.
 */
export type QuestionCache = Record<string, number[]>;

/** The same places with one mean time each; 0 for a fact never answered. */
export type FlatHeatmap = Record<string, number>;

/** Facts with factors up to 20; a map of so many entries has no extra tables. */
export const gridSize = 400;
export const gridSide = 20;
export const extraTables: readonly number[] = [25, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120];

const longestTime = 59_000;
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

/** Adds the times of correct plain multiplications. Fails on a cache that holds something else than lists. */
export function addAnswerTimes(cache: QuestionCache, answers: readonly SavedAnswer[]): void {
  for (const { ok, in: time, question } of answers) {
    if (ok !== 'y' || question.operator !== '*') continue;
    const index = factIndex(question.left, question.right);
    const times = (cache[index] ??= []);
    if (!Array.isArray(times)) throw new Error(`No list of times at ${index}`);
    times.push(Math.min(Math.max(time, 0), longestTime));
    if (times.length > timesKept) times.splice(0, times.length - timesKept);
  }
}

export const mean = (times: readonly number[]): number =>
  times.length ? times.reduce((sum, time) => sum + time, 0) / times.length : 0;

export const flattenQuestionCache = (cache: QuestionCache): FlatHeatmap =>
  Object.fromEntries(Object.entries(cache).map(([key, times]) => [key, mean(times) || 0]));

/**
 * A stored heat map may hold lists of times; one with extra tables is turned into mean times, a small one stays as it
 * is.
 */
export function averaged(map: QuestionCache | FlatHeatmap): QuestionCache | FlatHeatmap {
  const hasExtraTables = Object.keys(map).length > gridSize;
  return hasExtraTables && Array.isArray(map[0]) ? flattenQuestionCache(map as QuestionCache) : map;
}
