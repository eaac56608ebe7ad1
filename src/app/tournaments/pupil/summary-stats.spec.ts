/*
 * Checks which figures `summaryStats` gives for class 7, and in what order, from bare objects that
 * hold just the fields a case needs and are cast to the event type.
 */
import { describe, expect, it } from 'vitest';
import type { PupilEvent } from './pupil-events.service';
import { summaryStats } from './summary-stats';

const limited = (timePlayed: number) => ({ dailyLimitSetting: true, dailyLimitMinutes: 3, userResult: { timePlayed } });
const statsOf = (event: object) => summaryStats(event as PupilEvent, 7);

describe('the figures on an event’s card', () => {
  // Seconds are rounded before they are split: 119.7 becomes 120, hence "2m". The limit is 3 × 60
  // = 180.
  it.each([
    [0, 0, 'ofMax'],
    [45, '45s', 'ofMax'],
    [119.7, '2m', 'ofMax'],
    [125, '2m 5s', 'ofMax'],
    [180, '3m', 'maxReached'],
  ])('shows %s seconds of play as %s', (seconds, value, units) => {
    expect(statsOf(limited(seconds))).toMatchObject([{ value, units: { key: `bandOfTheWeek.${units}` } }]);
  });

  it('shows the class only where it has a row, and the time only against a limit', () => {
    // Ids are compared as numbers, so '7' matches 7; as second row it gives position 2.
    const results = [{ bandId: 3 }, { bandId: '7', total: 900, userAvg: 30 }, { bandId: 9 }];
    expect(statsOf({ results }).map(({ value }) => value)).toEqual([900, 30, 2]);
    expect(statsOf({ results, ...limited(60) }).map(({ value }) => value)).toEqual(['1m', 900, 30, 2]);
    expect(statsOf({ results: results.slice(2), userResult: { timePlayed: 60 } })).toEqual([]);
    expect(statsOf({ ...limited(60), dailyLimitMinutes: null })).toEqual([]);
  });
});
