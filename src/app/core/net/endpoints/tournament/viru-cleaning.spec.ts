/*
 * Checks the cleaning functions on small raw records, with numbers and flags partly given as texts
 * as the server may send them. The system time is frozen at noon UTC before each test, and event
 * dates are written as distances from it. Status, opening hours and day lengths therefore come out
 * the same on any day.
 */
import { computed } from '@angular/core';
import { DateFactory } from '#app/core/display/date-factory';
import * as cleaning from './viru-cleaning';

const now = Math.floor(new Date('2026-03-10T12:00:00Z').getTime() / 1000);
const hour = 3600;

describe('cleaning of tournament rows', () => {
  beforeEach(() => void vi.useFakeTimers({ now: now * 1000 }));
  afterEach(() => vi.useRealTimers());

  it('closes an event outside its hours, also when they run past midnight', () => {
    const at = (time: string) => DateFactory.new(`2026-03-10T${time}:00`);
    const closed = (window: string, time: string) => {
      const [start, end] = window.split('-');
      return cleaning.checkRestrictedActive(at(start), at(end), at(time));
    };
    // Both limits count as closed: at 15:00 sharp a window of 09:00-15:00 is already over.
    expect(['08:00', '12:00', '15:00', '16:00'].map((time) => closed('09:00-15:00', time))).toEqual([
      true,
      false,
      true,
      true,
    ]);
    // All times lie on the same date, so 03:00 is open only because of the window that began the
    // evening before.
    expect(['21:00', '23:00', '03:00', '07:00'].map((time) => closed('22:00-06:00', time))).toEqual([
      true,
      false,
      false,
      true,
    ]);
  });

  it('turns a custom event into real numbers and flags', () => {
    const [event] = cleaning.cleanCustomCompetitions([
      {
        id: '3',
        start: String(now - hour),
        end: String(now + 46 * hour),
        restrictedTimes: '0',
        startTime: '8:05:00',
        dailyLimitMinutes: '0',
        viru_group: '9',
        bannerImg: 'https://x.org/a".png',
        files: { parentLetter: 'letter' },
        userResult: { userId: '4', total: '12', time_played: 119.6 },
      },
    ]);
    // The 47 hours between start and end are one full day, so `singleDay` holds. The 119.6 seconds
    // are rounded to 120 before they are split. `active` is false because custom events are
    // cleaned without a viewer's id.
    expect(event).toMatchObject({
      id: 3,
      status: 'present',
      restrictedTimes: false,
      startTime: '08:05',
      endTime: null,
      dailyLimitMinutes: 0,
      group: 9,
      singleDay: true,
      parentLetter: 'letter',
      safeBannerImg: 'url("https://x.org/a%22.png")',
      userResult: { total: 12, timePlayedStr: '2m 0s', active: false },
    });
    expect(cleaning.cleanCustomCompetitions(null)).toEqual([]);
    // Exactly 48 hours make two full days, which is the first length that no longer counts as a
    // single day.
    const [entry] = cleaning.cleanCompetitionListData([{ start: now, end: now + 48 * hour, ownerOrgId: '7' }], 7);
    expect(entry).toMatchObject({ singleDay: false, dailyLimitMinutes: null, ownedByThisOrg: true });
  });

  it('gives events a status that follows the clock, also when it was kept on the device', () => {
    const kept = { start: now - 9 * hour, end: now - hour, status: 'future' };
    const [old] = cleaning.cleanViruData([kept], 4);
    const [event] = cleaning.cleanCustomCompetitions([{ start: now + hour, end: now + 2 * hour }]);
    const shown = computed(() => event.status);
    expect([old.status, event.status, shown()]).toEqual(['past', 'future', 'future']);
    vi.setSystemTime((now + 1.5 * hour) * 1000);
    // Moving the system time fires no timers, so this event is what makes the computed value read
    // the clock again.
    document.dispatchEvent(new Event('visibilitychange'));
    expect([event.status, shown(), { ...event }.status]).toEqual(['present', 'present', 'present']);
  });

  it('cleans a national event once', () => {
    const raw = {
      start: now + hour,
      end: now + 9 * hour,
      restrictedTimes: 1,
      startTime: '09:00:00',
      endTime: '11:00:00',
      results: [{ userAvg: '3.4' }, { userAvg: '7.5' }],
    };
    const [event] = cleaning.cleanViruData([raw], 4, 'Europe/London');
    expect(event).toMatchObject({ status: 'future', restrictedActive: true, startTime: '09:00' });
    expect(event.results.map((row) => row.userAvg)).toEqual([8, 3]);
    // Cleaning works in place and returns the same object, so without a copy the second result
    // would be compared with itself.
    const first = structuredClone(event);
    expect(cleaning.cleanViruData([raw], 4, 'Europe/London')).toEqual([first]);
  });

  it("puts the viewer's school first in its groups", () => {
    const [group] = cleaning.cleanGroups(
      [{ id: '1', ownerOrgId: '99' }],
      [
        { group: 1, id: '5', name: 'beta', status: '20' },
        { group: 1, id: '6', name: 'Alpha', status: 0 },
        { group: 1, id: '7', name: 'Zeta', status: 10 },
        { group: 2, id: '8', name: 'Other' },
      ],
      7,
    );
    // School 7 leads as the viewer's own, and the row of group 2 is left out. The owner, 99, isn't
    // among the members, hence "Unknown".
    expect(group.orgs.map((org) => org.name)).toEqual(['Zeta', 'Alpha', 'beta']);
    expect(group).toMatchObject({ ownerOrgName: 'Unknown', statusOfThisOrg: 'rejected', ownedByThisOrg: false });
  });
});
