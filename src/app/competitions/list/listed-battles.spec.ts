/*
 * Checks that a change sent through CompetitionService shows in the list at once, and that the
 * list is loaded anew only where needed. `loaded` gives the same battle throughout and `reload`
 * just counts, so what is listed comes from the changes alone.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { type Competition, RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { listedBattles } from './listed-battles';

/**
 * The battle is built from this, so that before and after differ only in what a row changes.
 */
const saved = { startTs: 1, endTs: 2, recurringPeriod: null, groups: [{ bandId: 1 }, { bandId: 2 }] };
const battle = { ...saved, id: 1, name: 'Jam' } as Competition;

// The last number is how often the list is loaded anew. A series on either side is enough, as the
// last two rows show.
it.each([
  ['a setting', battle, { ...saved, hideResults: true }, 0],
  ['new times', battle, { ...saved, endTs: 3 }, 1],
  ['new sides', battle, { ...saved, groups: [{ bandId: 1 }, { bandId: 3 }] }, 1],
  ['a new series', battle, { ...saved, recurringPeriod: RecurringPeriod.Week }, 1],
  ['a battle of a series', { ...battle, recurringPeriod: RecurringPeriod.Week }, saved, 1],
])('shows %s at once, and loads the list anew only if more may have changed', (_what, before, change, loads) => {
  let count = 0;
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const listed = TestBed.runInInjectionContext(() =>
    listedBattles(
      () => [before],
      () => count++,
    ),
  );
  TestBed.inject(CompetitionService).changed.next({ battle: before, saved: change });
  expect(listed()).toEqual([{ ...before, ...change }]);
  expect(count).toBe(loads);

  // A function may touch any number of battles, so it leads to another load whatever the row.
  TestBed.inject(CompetitionService).changed.next(() => []);
  expect(listed()).toEqual([]);
  expect(count).toBe(loads + 1);
});
