/*
 * Checks whether a gig that was broken off goes on, and with how much time, then how the change
 * between two gigs is written. The real UnfinishedGigService reads its data from a stubbed
 * BaselineService.
 */
import { TestBed } from '@angular/core/testing';
import { BaselineService } from '#app/game/stats/baseline.service';
import { changeText, gigChange } from './gig-change';
import { UnfinishedGigService } from './unfinished-gig.service';

describe('a gig that was left', () => {
  // With nothing correct, ten seconds or fewer aren't worth going on for.
  it.each([
    ['nothing kept', null, 0, null, 300, null],
    ['some correct', 40, 12, 120, 130, 120],
    ['nothing correct and no time', 40, 0, 8, 9, null],
    ['nothing correct but time', 40, 0, 11, 12, 11],
    ['the clock not kept', 40, 12, 0, 95, 95],
    ['every question answered', 100, 80, 120, 130, null],
  ])('%s', async (_what, answers, correct, time, timeAtAnswer, left) => {
    // Only the length counts towards the limit: 40 answers leave the gig open, 100 end it.
    const history = answers === null ? null : Array(answers).fill({ correct: true });
    const kept = {
      getResultsAndHistory: async () => ({
        results: history && { correct, wrong: 3, coins: 10 * correct, timeRemaining: timeAtAnswer },
        history,
      }),
      // A clock of 0 falls back to the time in the results, which is how the fifth row gets its
      // 95.
      getTimeRemaining: async () => ({ timeRemaining: time }),
      getBaselineQuestions: async () => ({ questions: [], currentQuestion: null }),
    };
    TestBed.configureTestingModule({ providers: [{ provide: BaselineService, useValue: kept }] });
    const fields = await TestBed.inject(UnfinishedGigService).resumeFields(7, {});
    expect(fields?.resumeTime ?? null).toBe(left);
    if (fields) expect(fields).toMatchObject({ correct, wrong: 3, resumeHistory: history });
  });
});

// The change is relative to the earlier gig: (45 - 40) / 40 gives 12.5%. After a gig of 0 there is
// nothing to divide by, and +100% is expected.
it.each([
  [45, 40, '+12.5%'],
  [20, 30, '-33.33%'],
  [10, 0, '+100%'],
  [0, 25, '-100%'],
  [25, 25, '0%'],
])('a gig of %i after one of %i has changed by %s', (today, previous, text) => {
  expect(changeText(gigChange(today, previous))).toBe(text);
});
