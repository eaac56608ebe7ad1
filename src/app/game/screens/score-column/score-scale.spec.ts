/*
 * Checks the arithmetic of the score column without drawing it: statuses become rungs for a game
 * length, a score gives a scale, and both together give the lines.
 */
import { VorlStatusCounts } from '#app/core/domain/play/vorl-status-counts';
import { productConfig } from '#app/core/config/product-config';
import { linesOf, rungsOf, scaleFor } from './score-scale';

const levels = new VorlStatusCounts(productConfig.vorlStatuses).items;
const counts = (seconds: number) => rungsOf(levels, seconds).map(({ count }) => count);

it('marks the answers that each status needs', () => {
  expect(counts(60)).toEqual([60, 30, 20, 15, 12, 10, 9, 8, 7, 6, 5]);
  expect(counts(120)).toEqual([120, 60, 40, 30, 24, 20, 17, 15, 13, 12, 11]);
});

it('moves the ladder down when the pupil reaches its top', () => {
  // 800 / 40 gives room for 20 answers, so the top mark is 13.6: a score of 13 keeps the first
  // scale and 14 replaces it.
  expect(scaleFor(800, 13)).toEqual({ pointHeight: 40, startScore: 0, topMark: 0.68 * 20 });
  // From 4/5 of 14 to 1.5 × (11.2 + 20), where 20 is what the first scale has room for
  expect(scaleFor(800, 14)).toEqual({ pointHeight: 23, startScore: 11, topMark: 11 + 0.68 * 35 });
  // The pupil is never above the column, however far the game goes.
  for (let score = 1; score < 300; score++) {
    const { startScore, pointHeight, topMark } = scaleFor(800, score);
    expect(score).toBeLessThan(topMark);
    expect((score - startScore) * pointHeight).toBeLessThan(800);
  }
});

it('names the four highest statuses in view where the points stand close, the faster one where two share a count', () => {
  // At 23 pixels a point the step is ceil(30 / 23) = 2, so lines without a status keep even scores
  // only, while the status at 15 stays.
  const lines = linesOf(800, scaleFor(800, 14), rungsOf(levels, 60));
  expect(lines.filter(({ status }) => status).map(({ score }) => score)).toEqual([30, 20, 15, 12]);
  expect(lines.filter(({ status }) => !status).every(({ score }) => score % 2 === 0)).toBe(true);
  // No label is cut at the upper edge.
  expect(linesOf(288, scaleFor(288, 0), rungsOf(levels, 60))[0]).toMatchObject({ score: 6, position: 240 });
  // In 30 seconds the seventh and eighth statuses both round to 4 answers. `find` takes the first,
  // which is the faster, and its upper score 5 comes from the sixth.
  const short = linesOf(800, scaleFor(800, 0), rungsOf(levels, 30));
  expect(short.find(({ score }) => score === 4)).toMatchObject({ status: 'unsignedAct', upperScore: 5 });
});
