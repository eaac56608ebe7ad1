/*
 * Checks which chart columns appear, and in what order, for given settings and places, and how
 * family members become sorted rows.
 */
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { chartColumns, chartRow, sortedRows } from './chart-rows';

describe('the charts', () => {
  const school = { isMerrowin: false, isSchool: true, narrow: false };
  const figures = 'studio_baseline average_time vorlstatus total_coins';

  // Each case overrides part of `school`. Turning charts off removes the four figures, and a
  // narrow screen drops `studio_baseline`, `pastoral` and `user_yeargroup`.
  it.each([
    ['both', 'yes', {}, `name vorlname ${figures} maths pastoral user_yeargroup`],
    ['vorl', 'no', {}, 'vorlname maths pastoral user_yeargroup'],
    ['both', 'yes', { isMerrowin: true }, `name user_yeargroup vorlname ${figures}`],
    ['initial', 'yes', { isSchool: false }, `name ${figures}`],
    ['vorl', 'yes', { narrow: true }, 'vorlname average_time vorlstatus total_coins maths'],
  ])('have their columns for names "%s", charts "%s" and %o', (nameFormat, showChart, where, columns) => {
    expect(chartColumns({ nameFormat, showChart }, { ...school, ...where }).join(' ')).toBe(columns);
  });

  it('list who has no speed last, and read the first speed of a family under its other name', () => {
    const members = [
      { id: 1, average_time: 'x' },
      { id: 2, average_time: 10.5, baseline_speed: '12' },
      { id: 3, average_time: '9', baseline_speed: '-' },
    ] as FamilyMember[];
    // 999 stands for a missing speed.
    const rows = sortedRows(members.map(chartRow), 'average_time', false);
    // Speeds must be compared as numbers, since as text "9" would come after "10.5". The "x" of
    // member 1 is no number, so that row goes last.
    expect(rows.map((row) => [row.id, row.studio_baseline])).toEqual([
      [3, 999],
      [2, 12],
      [1, 999],
    ]);
  });
});
