/*
 * Checks `closedBy` at the edges of the daily hours and of the daily play limit.
 */
import { describe, expect, it } from 'vitest';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { closedBy } from './battle-rules';

/**
 * The text names no time zone, so it is read as local time, just as the rules read the clock.
 */
const at = (time: string, day = '2026-03-10') => new Date(`${day}T${time}`).getTime();
const battle = (fields: Partial<Competition>) => fields as Competition;
/**
 * The window lies on another day than the moments tested, since only its time of day counts.
 */
const daily = (from: string, to: string) => ({
  restrictedTimes: true,
  restrictedStartTs: at(from, '2026-01-05'),
  restrictedEndTs: at(to, '2026-01-05'),
});

describe('when a battle is closed', () => {
  it.each([
    ['09:00', '15:00', '09:00:00', 'hours'],
    ['09:00', '15:00', '09:00:01', null],
    ['09:00', '15:00', '14:59:59', null],
    ['09:00', '15:00', '15:00:00', 'hours'],
    ['22:00', '06:00', '23:00:00', null],
    ['22:00', '06:00', '05:00:00', null],
    ['22:00', '06:00', '12:00:00', 'hours'],
  ])('open from %s to %s, at %s: %s', (from, to, now, reason) => {
    expect(closedBy(battle(daily(from, to)), at(now))).toBe(reason);
  });

  it('names the daily limit, unless the hours are over too', () => {
    // 1799 seconds are just under 30 minutes, so play goes on; 1800 are exactly 30, and the limit
    // is reached.
    const limited = (secondsPlayedToday: number) => ({ dailyLimitMinutes: 30, secondsPlayedToday });
    expect(closedBy(battle(limited(1799)), at('12:00'))).toBeNull();
    expect(closedBy(battle(limited(1800)), at('12:00'))).toBe('limit');
    expect(closedBy(battle({ ...limited(1800), ...daily('09:00', '10:00') }), at('12:00'))).toBe('hours');
  });
});
