/*
 * Checks the rows of factProgress against a small set of earlier answer times. Short texts are
 * turned into answer records, and each resulting row is turned back into text, so a case also
 * fixes the order of the rows.
 */
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import { createMatrixForHeatmapDay } from '#app/game/stats/facts/heatmap-matrix';
import { factIndex, gridSize } from '#app/game/stats/facts/question-cache';
import { factProgress } from './fact-progress';

/**
 * Reads an answer: "7x8 2400" is a correct one after 2400 ms, "7x8 -2400" a wrong one, and "56/7 900" one to a
 * division.
 */
const answer = (text: string): AnswerRecord => {
  // The first entry, the whole match, is skipped. A text that doesn't fit the pattern gives null
  // and makes the test throw.
  const [, left, sign, right, time] = /(\d+)([x/])(\d+) (-?\d+)/.exec(text) as unknown as string[];
  const question = { left: Number(left), right: Number(right), operator: sign === 'x' ? '*' : '/' };
  return { question, correct: Number(time) > 0, answerDelay: Math.abs(Number(time)) } as AnswerRecord;
};

describe('progress in the Garage', () => {
  // The mean for 7 × 8 is 4000 beforehand; a correct answer after 1000 ms makes it (5000 + 3000 +
  // 1000) / 3 = 3000.
  const times = { [factIndex(7, 8)]: [5000, 3000], [factIndex(3, 4)]: Array<number>(10).fill(1000) };
  const matrix = createMatrixForHeatmapDay({ ...Array<number[]>(gridSize).fill([]), ...times }, []);

  it.each([
    ['no answers', [], []],
    ['a fact answered only wrongly', ['7x8 -900', '7x8 -800', '7x8 -700'], ['7x8 4000 4000']],
    ['a fact mended', ['7x8 -900', '6x6 2000', '7x8 1000'], ['6x6 null 2000', '7x8 4000 3000']],
    ['many answers last', ['7x8 1000', '6x6 2000', '7x8 3000'], ['6x6 null 2000', '7x8 4000 3000']],
    ['the last ten times', ['3x4 6000'], ['3x4 1000 1500']],
    ['divisions left out', ['56/7 900'], []],
    ['a fact that is not kept', ['1x8 900'], ['1x8 null null']],
  ])('shows %s', (_what, answers, rows) => {
    const progress = factProgress(answers.map(answer), matrix);
    expect(progress.map(({ left, right, before, now }) => `${left}x${right} ${before} ${now}`)).toEqual(rows);
  });
});
