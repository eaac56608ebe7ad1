/*
 * Tests how sessions are merged, held back, deleted, converted and shown, with the API mocked and
 * the store real. Each test puts the school, classes or sessions that it needs into the store,
 * calls the service and compares the result or the store afterwards. Tests that depend on the time
 * set a fake clock first, because the service reads the present time at each call.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, firstValueFrom, type Observable, of, throwError } from 'rxjs';
import { SessionApi } from '#app/core/net/endpoints/session.api';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { ConfirmationService } from './confirmation.service';
import type { SessionRecord } from './session-record';
import { mergeSessions, SessionService } from './session.service';

/**
 * Leaves out whatever a test doesn't name. `total_games` is then undefined on both sides of a
 * merge, which counts as equal, so sessions match by id alone unless a test sets it.
 */
const session = (id: number, games = 3, further: Partial<SessionRecord> = {}) =>
  ({ id, number_of_games: games, game_type: 'studio', band_id: 5, ...further }) as SessionRecord;

describe('SessionService', () => {
  const api = { deleteSessions: vi.fn(), userSessions: vi.fn() };
  let store: AppStore;
  let sessions: SessionService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SessionApi, useValue: api },
        { provide: ConfirmationService, useValue: { ask: async () => true } },
      ],
    });
    store = TestBed.inject(AppStore);
    store.org = { id: 7, tzLocation: 'Europe/London' } as OrgRecord;
    sessions = TestBed.inject(SessionService);
  });

  afterEach(() => vi.useRealTimers());

  it('joins what the device has counted with what the server knows', () => {
    const stored = { active: [session(1, 3), session(2), session(4)], completed: [session(3), session(6), session(7)] };
    // The device has counted two games of the first session, and has completed the third. The teacher has changed the
    // seventh, and taken the fourth and the sixth back.
    const longer = session(7, 2, { total_games: 9 });
    const incoming = { active: [session(1, 5), session(3), session(5), longer], completed: [session(2)] };
    const merged = mergeSessions(stored, incoming);
    // The first session keeps the device's 3, which is less than the server's 5. The seventh has a
    // new total, 9, so the completed one on the device doesn't match and it begins with the
    // server's 2.
    expect(merged.active.map(({ id, number_of_games }) => [id, number_of_games])).toEqual([
      [1, 3],
      [5, 3],
      [7, 2],
    ]);
    expect(merged.completed.map(({ id }) => id)).toEqual([3, 2]);
  });

  it('holds sessions for outside school hours back during those of a term day', () => {
    store.org = {
      ...store.org!,
      termDates: ['01-03-2026'],
      termEndDates: ['31-03-2026'],
      schoolHours: { Tue: ['8:30', '15:30'], Wed: ['8:30', ''] },
    };
    // The first three are on a Tuesday in term: both limits are free, the minute after the start
    // is not. The Wednesday has no closing time, so it has no school hours. The term's end date
    // counts from its midnight, so 31 March is already free, like 7 April.
    const times: [string, boolean][] = [
      ['2026-03-10T08:30Z', true],
      ['2026-03-10T08:31Z', false],
      ['2026-03-10T15:30Z', true],
      ['2026-03-11T10:00Z', true],
      ['2026-03-31T10:00+01:00', true],
      ['2026-04-07T10:00+01:00', true],
    ];
    for (const [now, free] of times) {
      vi.useFakeTimers({ now: new Date(now) });
      expect(sessions.isOutsideSchoolHours({ outside_school_hours: '1' }), now).toBe(free);
      expect(sessions.isOutsideSchoolHours({ outside_school_hours: '0' })).toBe(true);
    }
  });

  it('lets nobody play a session that has ended, though the device still knows it', () => {
    // London is an hour ahead of UTC in July, so this is 15:59 at the school. A minute later the
    // clock equals the end, which already counts as ended.
    vi.useFakeTimers({ now: new Date('2026-07-10T14:59Z') });
    const ending = session(1, 3, { outside_school_hours: '0', end: '2026-07-10 16:00' });
    expect(sessions.isOutsideSchoolHours(ending)).toBe(true);
    vi.setSystemTime(new Date('2026-07-10T15:00Z'));
    expect(sessions.isOutsideSchoolHours(ending)).toBe(false);
  });

  it('shows sessions again that the server did not delete', async () => {
    const list = [session(1), session(2)];
    // Starts from the full list each time. The error is caught because the test looks at what is
    // left in the store, whether the call fails, ends without an answer or succeeds.
    const ended = (reply: Observable<unknown>) => {
      store.sessions = list;
      api.deleteSessions.mockReturnValue(reply);
      return firstValueFrom(sessions.deleteSessions([list[0]])).catch(() => null);
    };
    await ended(throwError(() => new Error('500')));
    expect(store.sessions).toEqual(list);
    await ended(EMPTY);
    expect(store.sessions).toEqual(list);
    await ended(of({ sessions: [session(2, 3, { start: '2026-03-10 09:00', end: '2026-03-11 09:00' })] }));
    expect(store.sessions?.map(({ id }) => id)).toEqual([2]);
  });

  it('reads times of old sessions in UTC and leaves the others alone', () => {
    const times = { start: '2026-07-10 09:00', end: '2026-07-10 10:00' };
    // The second has the first id whose times are local ones.
    const [old, fresh] = sessions.toLocalTime([session(2_460_712, 1, times), session(2_460_713, 1, times)]);
    expect(fresh.start).toBe('2026-07-10 09:00');
    // `getTimezoneOffset` gives minutes and is negative east of Greenwich. In London it is -60 on
    // that day, so the offset is 1 and 09:00 becomes 10:00.
    const offset = -new Date('2026-07-10T09:00Z').getTimezoneOffset() / 60;
    expect(old.start).toBe(`2026-07-10 ${String(9 + offset).padStart(2, '0')}:00`);
  });

  it('makes table rows of the sessions whose class is known', () => {
    store.bands = [{ id: 5, name: 'A', band_type: 'maths' }];
    const rows = sessions.formatData(
      [
        session(2_460_800, 4, {
          game_type: 'baseline',
          completion: [0, 0],
          avg_accuracy: 0.876,
          avg_time_correct: 3456,
        }),
        session(2_460_801, 4, { band_id: 6 }),
      ],
      'past',
    );
    expect(rows).toHaveLength(1);
    // 0.876 becomes 87.6 and rounds to 88 per cent. 3456 ms are 345.6 hundredths of a second,
    // rounded to 346, so 3.46 seconds.
    expect(rows[0]).toMatchObject({ task: '4 gig', band: 'A', avg_accuracy: 88, avg_time_correct: 3.46 });
    // With no pupils, the share is set to 0 instead of dividing 0 by 0.
    expect(rows[0].completion.percent).toBe(0);
  });
});
