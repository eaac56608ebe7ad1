/*
 * Checks when `CompetitionApi.latest` takes over the fetched record and when it keeps the listed
 * one, with a stub that answers every request with the row's `present`.
 */
import { TestBed } from '@angular/core/testing';
import { NestService } from '#app/core/net/clients/nest.service';
import { type Competition, RecurringPeriod } from './competition-records';
import { CompetitionApi } from './competition.api';

const weekly = { recurringPeriod: RecurringPeriod.Week, parentStartTs: 10 };
const first = { ...weekly, startTs: 10 };
const second = { ...weekly, startTs: 20 };

// Only the last row keeps the listed battle: both recur, the starts 10 and 20 differ, the answer
// is its series' first (10 = 10) and the listed one isn't (20 ≠ 10).
it.each([
  ['has left its series with other dates', second, { startTs: 25, recurringPeriod: null, parentStartTs: null }, 25],
  ['was moved with its series', second, { ...weekly, startTs: 21, parentStartTs: 11 }, 21],
  ['is the first of a series that was moved', first, { ...weekly, startTs: 11, parentStartTs: 11 }, 11],
  ['shares its id with the first of its series', second, first, 20],
])('knows a battle that %s', async (_what, listed, present, startTs) => {
  const get = async () => ({ name: 'Jam', ...present });
  TestBed.configureTestingModule({ providers: [{ provide: NestService, useValue: { get } }] });
  const latest = await TestBed.inject(CompetitionApi).latest({ id: 1, ...listed } as Competition);
  expect(latest.startTs).toBe(startTs);
});
