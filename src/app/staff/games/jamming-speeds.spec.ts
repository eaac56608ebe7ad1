/*
 * Checks the order of the tables and how their speeds are averaged.
 */
import { createMatrixForGarageQuestions } from '#app/game/stats/facts/heatmap-matrix';
import { factIndex, makeEmptyQuestionCache } from '#app/game/stats/facts/question-cache';
import { tableSpeeds } from './jamming-speeds';

it('gives the mean speed of each table in the order in which tables are learnt', () => {
  const cache = {
    ...makeEmptyQuestionCache(),
    [factIndex(3, 4)]: [2000, 3000],
    [factIndex(3, 12)]: [4000],
    [factIndex(4, 2)]: [9000],
  };
  // The order ends with 20, so 130 comes first.
  const tables = [{ table: 3 }, { table: 2 }, { table: 10 }, { table: 130 }];
  // For table 3 the facts average 2500 and 4000 ms, and the mean of those is 3250 ms. Averaging
  // all three answers directly would give 3.00.
  expect(tableSpeeds(tables, createMatrixForGarageQuestions(cache))).toEqual([
    { table: 130, speed: 'No speed' },
    { table: 10, speed: 'No speed' },
    { table: 2, speed: 'No speed' },
    { table: 3, speed: '3.25' },
  ]);
});
