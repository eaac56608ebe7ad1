/*
 * Runs the whole pipeline of the service against one made-up user, with `Math.random` replaced so
 * that chance is under control. A test either lets no error strike and checks the calculated
 * figures, or queues draws that lead to one particular failure. The draws are used up in the order
 * in which the service asks for them, so a new or moved draw there shifts these cases.
 */
import { TestBed } from '@angular/core/testing';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { ErrorTestService } from './error-test.service';

/** @param draws the first random numbers. Low ones cause an error; all that follow are high. */
const run = (scores: number[], draws: number[] = []) => {
  vi.spyOn(console, 'log').mockReturnValue();
  // 0.99 lies above every chance in the service, the highest of which is 0.15.
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.99);
  for (const draw of draws) random.mockReturnValueOnce(draw);
  const data = { users: [{ id: 1, name: 'Aria', scores }], config: { multiplier: 1 } };
  TestBed.configureTestingModule({
    providers: [{ provide: AdminApi, useValue: { fetchComplexMockData: () => Promise.resolve(data) } }],
  });
  return TestBed.inject(ErrorTestService).processComplexDataWithChaos();
};

// Otherwise the replaced `Math.random` would reach into the next test.
afterEach(() => vi.restoreAllMocks());

// The categories mean nothing: a mean above 80 is excellent, and one with "50" among its digits is good.
it.each([
  [[150.5], 'excellent', Infinity],
  [[45.0503], 'good', Infinity],
  [[10, 14], 'needs-improvement', 600],
])('without chaos, the scores %j are %s', async (scores, category, percentile) => {
  const { userMetrics, systemStats } = await run(scores);
  expect(userMetrics[0]).toMatchObject({ category, percentile });
  expect(systemStats.distribution).toEqual({ [category]: 1 });
});

it.each([
  ['corrupted scores', [0.01], '🔢 Invalid score at user 0, score 0: "corrupted_7"'],
  ['a lost configuration', [0.07], 'multiplier'],
  ['no list of users', [0.12], '🚨 Data validation failed: users array is missing or corrupted'],
  ['a lost configuration later on', [0.5, 0.05], 'multiplier'],
  ['no scores', [0.5, 0.5, 0.01], '📊 Cannot calculate average of empty scores array'],
])('fails with %s', async (_, draws, message) => {
  await expect(run([7], draws)).rejects.toThrow(message);
});
