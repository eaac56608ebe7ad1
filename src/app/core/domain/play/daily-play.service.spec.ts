/*
 * Checks how the service combines the server's seconds with games noted locally, and what it
 * concludes from them about the limit, teachers' sessions and pop-ups. A test typically sets
 * `played`, `limit` or the store, calls `refresh` so that the fake `get` hands over those values,
 * and then reads the results. The clock is faked too, since freshness, school hours and the change
 * of day all depend on it.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { SessionRecord } from '#app/core/domain/session-record';
import { NestService } from '#app/core/net/clients/nest.service';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { DailyPlayService } from './daily-play.service';
import type { DailyPlayStats } from './daily-play-stats';

describe('DailyPlayService', () => {
  let played: number;
  let limit: Partial<DailyPlayStats['limit']>;
  // Reads `played` and `limit` at the moment of the call, so a change to them reaches the service
  // only with the next request. The spread comes last so that a test can override the defaults.
  const get = vi.fn(async () => ({
    secondsPlayed: played,
    sessionGameTypes: ['mtcPractice'],
    limit: { active: true, minutes: 30, ...limit },
  }));
  let store: AppStore;
  let daily: DailyPlayService;

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2026-03-10T12:00:00Z') });
    // The mock is shared by all tests, and one of them counts its calls.
    get.mockClear();
    // Ten seconds below the limit.
    played = 1790;
    limit = {};
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: NestService, useValue: { get } }],
    });
    store = TestBed.inject(AppStore);
    // Without this, `refresh` gives null and `notePlayedGame` returns at once.
    store.isStudent = true;
    store.user = { id: 42 } as UserRecord;
    daily = TestBed.inject(DailyPlayService);
  });

  afterEach(() => {
    vi.useRealTimers();
    // A stored dismissal would carry over to the next test, which has the same pupil and date, and
    // `isLastGame` would be false there.
    localStorage.clear();
  });

  it('counts a finished game at once and not twice', async () => {
    await daily.refresh();
    expect(daily.limitReached()).toBe(false);
    // The noted game starts from the server's 1790 and adds 60, which makes 1850. The share would
    // be 103 per cent, but it is capped at 100.
    daily.notePlayedGame('studio');
    expect(daily.limitReached()).toBe(true);
    expect([daily.minutesPlayed(), daily.percentOfLimitUsed()]).toEqual([30, 100]);
    played = 1880;
    await daily.refresh(true);
    expect(daily.effectiveSecondsPlayed()).toBe(1880);
    // The server's 1880 has overtaken the noted 1850, so it becomes the new baseline and the old
    // 60 seconds are dropped: 1880 + 60 = 1940.
    daily.notePlayedGame('studio');
    expect(daily.effectiveSecondsPlayed()).toBe(1940);
  });

  it.each([
    ['11:00', 1850],
    ['12:00', 1790],
    ['16:00', 1850],
  ])('under a limit for outside school, a game that ends at %s leaves %i seconds played', async (time, seconds) => {
    vi.setSystemTime(new Date(`2026-03-10T${time}:00Z`));
    limit = { outOfHoursOnly: true };
    // 10 March 2026 is a Tuesday, and London is on UTC then, so of the three times only 12:00
    // falls within school hours.
    const hours = { termDates: ['01-03-2026'], termEndDates: ['31-03-2026'], schoolHours: { Tue: ['11:30', '15:30'] } };
    store.org = { id: 7, tzLocation: 'Europe/London', ...hours } as OrgRecord;
    await daily.refresh();
    daily.notePlayedGame('studio');
    expect(daily.effectiveSecondsPlayed()).toBe(seconds);
  });

  it('knows how long each mode counts', async () => {
    played = 0;
    store.settings = { ...store.settings, garageTime: 3 };
    await daily.refresh();
    // Only `jamming` uses the 95.7 seconds passed in, rounded down. `garage` takes its 3 minutes
    // from the settings, and the modes with 0 wait for the server's figure.
    const seconds = { soundcheck: 0, mtc: 0, mtcPractice: 0, jamming: 95, gig: 300, garage: 180, studio: 60 };
    for (const [slug, added] of Object.entries(seconds)) {
      const before = daily.effectiveSecondsPlayed();
      daily.notePlayedGame(slug, 95.7);
      expect(daily.effectiveSecondsPlayed() - before, slug).toBe(added);
    }
  });

  it('starts afresh on a new day and for another pupil, whose figures a late answer does not change', async () => {
    await daily.refresh();
    daily.notePlayedGame('gig');
    vi.setSystemTime(new Date('2026-03-11T08:00:00Z'));
    played = 0;
    await daily.refresh();
    expect(daily.effectiveSecondsPlayed()).toBe(0);

    played = 1000;
    // This request has already picked up 1000. The change of pupil below makes the next `refresh`
    // drop it as pending and send its own, and the late answer is ignored because its owner no
    // longer matches.
    const late = daily.refresh(true);
    store.user = { id: 43 } as UserRecord;
    played = 5;
    await daily.refresh();
    await late;
    expect(daily.effectiveSecondsPlayed()).toBe(5);
  });

  it('asks once a minute, keeps the last figures when it fails, and asks nothing for staff', async () => {
    // The second call shares the first one's pending promise, and the third finds figures less
    // than a minute old.
    await Promise.all([daily.refresh(), daily.refresh()]);
    await daily.refresh();
    expect(get).toHaveBeenCalledTimes(1);
    get.mockRejectedValueOnce(new Error('offline'));
    expect((await daily.refresh(true))?.secondsPlayed).toBe(1790);
    store.isStudent = false;
    expect(await daily.refresh(true)).toBeNull();
    expect(get).toHaveBeenCalledTimes(2);
  });

  it('lets nobody wait long for figures that are slow to come, and takes them when they do', async () => {
    let arrive!: () => void;
    const answer = await get();
    get.mockReturnValueOnce(new Promise((resolve) => (arrive = () => resolve(answer))));
    const waiting = daily.refresh();
    // After four seconds `refresh` stops waiting, but the request stays pending. The second call
    // therefore gets the same promise, and the answer can still fill in the figures later.
    await vi.advanceTimersByTimeAsync(4000);
    expect([await waiting, await daily.refresh()]).toEqual([null, null]);
    arrive();
    await vi.advanceTimersByTimeAsync(0);
    expect(daily.effectiveSecondsPlayed()).toBe(1790);
  });

  it('never counts a suspended limit as reached', async () => {
    // 1800 of 7200 seconds is 25 per cent, which is shown although the limit is not active.
    limit = { active: false, suspended: true, minutes: 120 };
    played = 1800;
    await daily.refresh();
    expect([daily.limitReached(), daily.percentOfLimitUsed()]).toEqual([false, 25]);
  });

  it('lets a pupil finish the sessions that a teacher has set', async () => {
    await daily.refresh();
    const session = { game_type: 'soundcheck' } as SessionRecord;
    // A session still to be done counts before a completed one of the same mode, so the mode stays
    // open.
    store.userSessions = { active: [session], completed: [session] };
    expect(daily.sessionOpenFor('mtcPractice')).toBe(true);
    store.userSessions = { active: [], completed: [session] };
    expect(daily.sessionOpenFor('mtcPractice')).toBe(false);

    // A Tuesday in term, 12 o'clock.
    const hours = { termDates: ['01-03-2026'], termEndDates: ['31-03-2026'], schoolHours: { Tue: ['8:30', '15:30'] } };
    store.org = { id: 7, tzLocation: 'Europe/London', ...hours } as OrgRecord;
    const later: SessionRecord = { ...session, outside_school_hours: '1' };
    // As long as an active session exists, the completed ones are not looked at, so all three
    // lists give the same result.
    for (const completed of [[], [session], [later]]) {
      store.userSessions = { active: [later], completed };
      expect(daily.sessionOpenFor('mtcPractice')).toBe(false);
    }
    expect(daily.sessionOpenFor('studio')).toBe(false);
  });

  // The last game is announced from 60 seconds left down to 1: 1739 leaves 61, which is too many,
  // and 1800 leaves none, so it blocks instead.
  it.each([
    [1739, [false, false]],
    [1740, [false, true]],
    [1799, [false, true]],
    [1800, [true, false]],
  ])('after %i seconds of 30 minutes it blocks, or announces the last game: %j', async (seconds, expected) => {
    played = seconds;
    await daily.refresh();
    expect([daily.blocks('studio'), daily.isLastGame('studio')]).toEqual(expected);
    expect(daily.blocks('mtcPractice')).toBe(false);
    daily.dismissPopup('lastGame');
    expect(daily.isLastGame('studio')).toBe(false);
    store.isStudent = false;
    expect(daily.blocks('studio')).toBe(false);
  });

  it('forgets a dismissed pop-up at midnight in UTC', () => {
    vi.setSystemTime(new Date('2026-03-10T23:30:00Z'));
    daily.dismissPopup('lastGame');
    expect(localStorage.getItem('dw-popup-lastGame-42')).toBe('2026-03-10');
    expect(daily.popupDismissedToday('lastGame')).toBe(true);
    vi.setSystemTime(new Date('2026-03-11T00:00:00Z'));
    expect(daily.popupDismissedToday('lastGame')).toBe(false);
  });
});
