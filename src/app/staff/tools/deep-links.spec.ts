/*
 * Checks the two readers against tables of inputs: '12a' names no user, while '42x' still names
 * organisation 42, and zero names neither.
 */
import { leadingId, wholeId } from './deep-links';

it.each([
  [['123'], 123],
  [['007'], 7],
  [['0'], null],
  [['-4'], null],
  [['12a'], null],
  [[''], null],
  [[], null],
  [['1', '2'], null],
])('the user named by %j is %j', (values, id) => {
  expect(wholeId(values)).toBe(id);
});

it.each([
  ['42', 42],
  ['42x', 42],
  ['3.9', 3],
  ['0', null],
  ['-1', null],
  ['x', null],
  [null, null],
])('the organisation named by %j is %j', (text, id) => {
  expect(leadingId(text)).toBe(id);
});
