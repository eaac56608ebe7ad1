/*
 * Checks that figures change their level exactly at the limits, and that the headline cards word
 * those levels for the eye and for screen readers.
 */
import type { UserHealthReport } from '#app/core/net/endpoints/staff/user-health-report';
import { delayText, durationText, levelOf, metricCards } from './health-levels';

it('grades offline play and delays at their limits', () => {
  // Both limits are inclusive: 20 is still healthy and 50 still a warning, so only 50.1 is
  // critical.
  expect([20, 20.1, 50, 50.1].map((rate) => levelOf(rate, 'offlineRate'))).toEqual([
    'healthy',
    'warning',
    'warning',
    'critical',
  ]);
  expect([undefined, 0, 120, 121, 300, 301].map((seconds) => delayText(seconds))).toEqual([
    '',
    '0s',
    '120s',
    '121s [Warning]',
    '300s [Warning]',
    '301s [Critical]',
  ]);
  // 65 seconds give 1 whole minute and a remainder of 5. With 0 seconds played, the set length of
  // 3 minutes is written.
  expect([65, 0].map((gameSeconds) => durationText({ gameSeconds, gameLength: 3 }))).toEqual(['1m 5s', '3m']);
});

it('words the headline figures, also for screen readers', () => {
  const metrics = { offlineRate: 51, avgSubmissionDelay: 12 };
  const report = { metrics, sessions: [{ shortfall: 0 }, { shortfall: 2 }] } as UserHealthReport;
  const cards = metricCards(report).map(({ level, status, symbol, label }) => [level, symbol, status, label]);
  // The first card is left out, since these metrics hold no game counts. Without queue failures in
  // the report, the default empty list gives 0.
  expect(cards.slice(1)).toEqual([
    ['critical', '●', 'Status: Critical', 'Offline Rate: 51% (critical)'],
    ['none', '', 'Status: Healthy', 'Average Submission Delay: 12 seconds (healthy)'],
    ['critical', '●', 'Critical', 'Session Shortfalls: 1 (critical)'],
    ['none', undefined, undefined, 'Queue Failures: 0'],
  ]);
});
