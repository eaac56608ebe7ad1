/*
 * Checks that weakFacts picks the same facts from lists of times as from single means.
 */
import { factIndex, flattenQuestionCache, makeEmptyQuestionCache } from '#app/game/stats/facts/question-cache';
import { weakFacts } from './weak-facts';

// Only 7 × 8 is slow: (4000 + 4400) / 2 = 4200, against 1600 elsewhere. The limit of 1 still gives
// two facts.
it.each(['lists of times', 'mean times'])('chooses the slowest facts of a heatmap with %s', (kind) => {
  const cache = Object.fromEntries(Object.keys(makeEmptyQuestionCache()).map((fact) => [fact, [1500, 1700]]));
  cache[factIndex(7, 8)] = [4000, 4400];
  const facts = weakFacts(kind === 'mean times' ? flattenQuestionCache(cache) : cache, [7, 3], 1);
  expect(facts).toEqual([
    { left: 7, right: 8, operator: '*', heat: 4200 },
    { left: 56, right: 7, operator: '/', heat: 4200 },
  ]);
});
