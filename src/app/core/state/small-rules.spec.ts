/*
 * Checks pure functions and tables of the shared state against literal values, without Angular's
 * test bed.
 */
import { normaliseCurfew } from './curfew';
import { isUsCountry } from './codes';
import { routeSegments } from './page-address';
import { pinKeys } from './picture-keys';
import { yrGroupStandards } from './speed-standards';

describe('small rules of the shared state', () => {
  const window = { startTime: '08:00', endTime: '18:00:00' };

  // Two blanks fail because splitting leaves an empty end time; "true" fails because `Number`
  // turns it into NaN, whereas `true` and "1" become 1.
  it.each([
    ['08:00 18:00:00', window],
    ['08:00', null],
    ['08:00  18:00', null],
    [{ ...window, active: '1' }, window],
    [{ ...window, active: true }, window],
    [{ ...window, active: 'true' }, null],
    [{ ...window, active: '0' }, null],
    [{ active: 1, startTime: '08:00' }, null],
    [null, null],
  ])('reads the curfew %o', (curfew, expected) => expect(normaliseCurfew(curfew)).toEqual(expected));

  // "admin" is dropped only as the first part; after "school" it is no role, so the whole path
  // stays.
  it.each([
    ['/school/student/play/shop?tab=1', 'play shop'],
    ['/admin/users/5', 'users 5'],
    ['/school/admin/x', 'school admin x'],
    ['/family/child', ''],
    ['/', ''],
  ])('finds the page of %s', (url, segments) => expect(routeSegments(url).join(' ')).toBe(segments));

  it('knows a country, the pictures of a PIN and the speed of a year', () => {
    expect([isUsCountry(' USA '), isUsCountry('usa')]).toEqual([true, false]);
    expect(pinKeys('0471').map((key) => key.image)).toEqual(['panda.svg', 'lion.svg', 'unicorn.svg', 'dog.svg']);
    // In year 3, table 7 keeps the base of 6.5 seconds while table 8 has its own 3.
    expect([yrGroupStandards[3][7], yrGroupStandards[3][8], yrGroupStandards[1].all]).toEqual([6.5, 3, 13]);
  });
});
