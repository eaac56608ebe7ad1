/*
 * Pins the rollout rule to fixed numbers, from the checksum through single decisions to counts,
 * pasted lists and minimum percentages. A change of hash or comparison would move organisations in
 * or out of a feature, and these numbers would show it.
 */
import { calculateBatchStats, calculateCRC32, featureAccess, minimumPercentage, parseOrgIds } from './rollout-rule';

const overrides = [28, 192320, 223769];

// This is the standard check value of CRC-32 for the digits 1 to 9.
it('hashes as ZIP files do', () => {
  expect(calculateCRC32('123456789')).toBe(0xcbf43926);
});

// The checksum of an id modulo 100 must be below the percentage. It is 83 for 1, 14 for 192320, 73 for 67890, 44 for
// 12345 and 72 for 11111.
it.each([
  [1, 83, [], false],
  [1, 83.01, [], true],
  [192320, 14, [], false],
  [192320, 0, overrides, true],
  [67890, 100, [], true],
])('organisation %i at %f %% with the overrides %j: %s', (id, percentage, overrideIds, hasAccess) => {
  expect(featureAccess(id, percentage, overrideIds).hasAccess).toBe(hasAccess);
});

it('counts a range', () => {
  const results = Array.from({ length: 1000 }, (_, place) => featureAccess(place + 1, 10, overrides));
  expect(calculateBatchStats(results)).toEqual({
    included: 109,
    excluded: 891,
    overridden: 1,
    actualPercentage: '10.90',
  });
});

// "7x" counts as 7 and "12 34" as 12; -3, 0, "abc" and the empty end are dropped.
it('reads a pasted list', () => {
  expect(parseOrgIds('5,5,,7x\n-3,0\nabc\r\n12 34\r\n')).toEqual([5, 5, 7, 12]);
});

it.each([
  [
    [12345, 67890, 11111, 28],
    { requiredPercentage: 73, medianPercentage: 72, minPercentile: 44, easiestOrgId: 12345, hardestOrgId: 67890 },
  ],
  [[12345, 67890], { requiredPercentage: 73, medianPercentage: 58.5 }],
  [[28, 192320], null],
])('finds what reaches all of %j', (ids, expected) => {
  // Id 28 is an override and is left out, so the median of 44, 72 and 73 is 72. For two ids it is
  // (44 + 73) / 2 = 58.5.
  const { calculated } = minimumPercentage(ids, overrides);
  if (expected) expect(calculated).toMatchObject(expected);
  else expect(calculated).toBeNull();
});
