/*
 * Checks by tables that rows of progress slots have the right measures and right end, and that
 * questions are written as a pupil reads them, with and without an answer.
 */
import type { Question } from '#app/game/engine/questions/question';
import { answeredFactText, factText } from './fact-text';
import { jammingSlots, soundcheckSlots, type SlotRow } from './slots';

it.each<[string, number, SlotRow, Partial<SlotRow>, number]>([
  ['Jamming', 10, jammingSlots(10), { pitch: 118.12, width: 76.48, radius: 7.42 }, 1209],
  ['Jamming', 20, jammingSlots(20), { pitch: 58, width: 37.55, radius: 5.2 }, 1209],
  ['Jamming', 30, jammingSlots(30), { pitch: 38.45, width: 24.89, radius: 4.23 }, 1209],
  ['Jamming', 7, jammingSlots(7), {}, 1209],
  ['Soundcheck', 25, soundcheckSlots(25), { pitch: 21.87, width: 14.16 }, 572.1],
  ['Soundcheck', 3, soundcheckSlots(3), { pitch: 182.25, width: 176.33 }, 573.9],
])('%s: %i slots fill their row', (_, count, row, measures, end) => {
  for (const [name, value] of Object.entries(measures)) expect(row[name as keyof SlotRow]).toBeCloseTo(value, 1);
  // No gap follows the last slot: ten Jamming slots end at 69.41 + 9 × 118.12 + 76.48 = 1208.97,
  // within half a unit of 1209.
  expect(row.x + row.pitch * (count - 1) + row.width).toBeCloseTo(end, 0);
});

it.each<[Pick<Question, 'left' | 'right' | 'operator' | 'internal'>, string, string]>([
  [{ left: 7, right: 8, operator: '*', internal: 0 }, '7 × 8', '7 × 8 = 5'],
  [{ left: 56, right: 8, operator: '/', internal: false }, '56 ÷ 8', '56 ÷ 8 = 5'],
  [{ left: 7, right: 56, operator: 'm', internal: 2 }, '7 × ? = 56', '7 × 5 = 56'],
  [{ left: 7, right: 56, operator: 'm', internal: 1 }, '? × 7 = 56', '5 × 7 = 56'],
  [{ left: 56, right: 7, operator: 'd', internal: 1 }, '56 ÷ ? = 7', '56 ÷ 5 = 7'],
])('writes %o as %s', (fact, asked, answered) => {
  // 5 is wrong for every fact here, which shows that the given answer is written as it stands and
  // not worked out.
  expect([factText(fact), answeredFactText(fact, '5')]).toEqual([asked, answered]);
});
