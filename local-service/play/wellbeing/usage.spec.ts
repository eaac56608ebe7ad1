/*
 * Plays six games at a school in New York around a change of the clocks and checks the figures
 * that SchoolClock, usageOf and reportOn draw from them.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { RoleId } from '#app/core/state/codes';
import { addOrg } from '#local/demo/builders';
import { SchoolClock } from '#local/play/wellbeing/school-clock';
import { reportOn, usageOf } from '#local/play/wellbeing/usage';
import { addUser } from '#local/world/people';
import { World } from '#local/world/world';
import type { PlayedGame } from '#local/world/records';

it('reads play by the clocks and the hours of the school', () => {
  const world = new World();
  vi.setSystemTime(Date.UTC(2026, 2, 13, 12));
  onTestFinished(() => void vi.useRealTimers());
  const org = addOrg(world, { id: 5, name: 'Harbour', timezone: 'America/New_York' });
  /** @param time in New York, 5 hours behind UTC until the clocks change on 8 March */
  const game = (date: number, time: number, minutes: number): PlayedGame => {
    // Hours past 24 roll over: 23:00 on 5 March is 04:00 UTC on the 6th, yet it must count for the
    // 5th.
    const start = Date.UTC(2026, 2, date, time + (date < 8 ? 5 : 4)) / 1000;
    return { id: start, name: '', code: 's', start, seconds: minutes * 60, correct: 9, wrong: 0, coins: 0 };
  };
  // 1 March is a Sunday. The 5th has 31 minutes within school; the 10th has 30 within and 31
  // outside, 61 in all. So each limit is passed once, by a single minute.
  const games = [game(1, 12, 5), game(5, 8, 10), game(5, 9, 31), game(5, 23, 2), game(10, 14, 30), game(10, 16, 31)];
  const user = addUser(world, { orgId: 5, role: RoleId.Student, games });
  const clock = new SchoolClock(world, org, 30);
  const player = { user, plays: clock.playsOf(user) };

  // School is from 8:45 to 15:15. A day is heavy with over 30 minutes in it or outside it, and with over 60 altogether.
  expect(usageOf(player)).toMatchObject({
    inSchoolMins: 61,
    outSchoolMins: 48,
    activeDays: 3,
    heavyInSchoolDays: 1,
    heavyOutOfSchoolDays: 1,
    heavyTotalDays: 1,
    lateNightGames: 1,
  });
  const { timeOfDay, dailyPlay, dwell } = reportOn(player, clock, org.timezone);
  expect(timeOfDay.map(({ minutes }) => minutes)).toEqual([10, 61, 33, 5]);
  expect([dailyPlay.length, dailyPlay.at(-9)]).toEqual([
    30,
    { date: '2026-03-05', inSchoolMins: 31, outSchoolMins: 12 },
  ]);
  // Six games make five sittings, as only 50 minutes lie between the end of the 8:00 game and the
  // one at 9:00.
  expect(dwell.sessions).toBe(5);
});
