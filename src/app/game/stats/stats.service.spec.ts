/*
 * Runs two services through Angular's injector: `StatsService` with a stub in place of the class
 * API, and `AutoScheduleService` with a user placed in the store. The first part follows three
 * pupils over two days on either side of a school year's start. The second finds a level's place
 * in the ladder of tables.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import type { GigLevel } from '#app/game/engine/questions/question';
import { AutoScheduleService } from '#app/game/stats/facts/auto-schedule.service';
import { ClassStatsApi } from '#app/game/stats/class/class-stats.api';
import { getSchoolYearStart } from '#app/game/stats/class/class-fluency';
import { StatsService } from './stats.service';

const day = 86_400;

describe('the history of a class', () => {
  // Taken from the same function that the service uses, so the two days lie in different school
  // years whenever the test runs.
  const start = getSchoolYearStart(9, 1);
  /** All facts up to 12 in so many milliseconds. */
  const heat = (ms: number) => JSON.stringify(Array.from({ length: 400 }, (_, i) => (i % 20 < 12 && i < 240 ? ms : 0)));
  const row = (id: number, timestamp: number, ms: number) => ({ id, timestamp, qch: heat(ms) });

  it('goes day by day, each pupil as last known, earlier school years by the year group of then', async () => {
    const [last, before] = [start + 5 * day, start - 5 * day];
    const api = {
      // The rows must come newest first: the service takes a pupil's first row as the newest map
      // and the last as the oldest, then walks back in time and reverses the days at the end.
      classHeatmapHistory: async () => [row(1, last, 2000), row(2, last, 3000), row(1, before, 6000)],
      classStudentData: async () => [
        { id: 1, user_yeargroup: 'Year 5' },
        { id: 2, user_yeargroup: 'Year 5' },
        { id: 3, user_yeargroup: null },
      ],
    };
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideTranslateService(), { provide: ClassStatsApi, useValue: api }],
    });
    const [days] = await TestBed.inject(StatsService).classHeatmapHistory(7);
    expect(days.map(({ ts }) => ts)).toEqual([before, last]);
    const speeds = days.map(({ qchFull }) =>
      qchFull.map(({ breakdown, yearGroup }) => [breakdown['7']?.speed, yearGroup]),
    );
    // Pupil 2 has no row on the earlier day and keeps the 3 s of the newest map. Pupil 3 has no
    // maps, hence no speed, and borrows year group 5 from the class. On the earlier day all three
    // are one year lower.
    expect(speeds).toEqual([
      [
        [6, 4],
        [3, 4],
        [undefined, 4],
      ],
      [
        [2, 5],
        [3, 5],
        [undefined, 5],
      ],
    ]);
    // From 6 s on the first map to 2 s on the last.
    expect(days[1].qchFull[0].breakdown['7'].progress).toBe(4);
    // The mean of 2 s and 3 s; pupil 3 has no speed and doesn't count. One of the two meets the
    // standard, hence 0.5.
    expect(days[1].breakdown['7']).toMatchObject({
      speed: 2.5,
      yearStandardMet: 0.5,
      years: [{ yearGroup: 5, speed: 2.8 }],
    });
  });
});

describe('the ladder of automatic tables', () => {
  // A block covers the levels from `first` up to, but not including, `next`: the one for table 5
  // holds 6 to 10, so level 7 has place 2 of 5.
  const block = (table: number, first: number, next: number) =>
    ({
      rightTables: [table],
      fail_bounce_level: first,
      succ_bounce_level: next,
      questionCount: 20,
    }) as unknown as GigLevel;
  const levels = [block(2, 1, 6), block(5, 6, 11), block(10, 11, 16)];

  // Level 25 lies beyond the last block, which ends at 15, and still belongs to table 10.
  it.each([
    [1, 2, 1, 5],
    [7, 5, 2, 5],
    [25, 10, 15, 5],
  ])('has level %i in the block of %i, at place %i of %i', (currentLevel, table, place, size) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    const store = TestBed.inject(AppStore);
    const ladder = TestBed.inject(AutoScheduleService);
    // The user must be in the store before `updateAtmProps` runs, since `atmTable` is worked out
    // from this schedule.
    store.user = {
      id: 1,
      autoSchedule: { currentLevel, levels: JSON.stringify(Array(15).fill({})), gig: { settings: { levels } } },
    };
    ladder.updateAtmProps();
    const places = [ladder.getTableLevel(currentLevel, levels), ladder.getTotalTableLevels(table, levels)];
    expect([store.atmTable, ...places]).toEqual([table, place, size]);
    // Three blocks of 20 questions each.
    expect(ladder.gigAnswerLimit({ levels })).toBe(60);
  });
});
