/*
 * Checks the pure functions behind the result tables: how rows are ranked and coloured, how
 * filters are put into words, and how two score lists become one file. The rows are partial
 * records with just the fields that a case needs.
 */
import { describe, expect, it } from 'vitest';
import type { LeaderboardRow, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';
import { filterWords, presented, withBothScores } from './event-tables';

const rows = (...fields: Partial<LeaderboardRow>[]) => fields as LeaderboardRow[];

describe('the tables of a tournament', () => {
  // The rows are out of order on purpose, so the expected order has to come from sorting.
  const scores = rows(
    { orgId: 1, total: 30, position: 9 },
    { orgId: 2, total: 50 },
    { orgId: 1, total: 40, active: true },
    { orgId: 1, total: 0 },
    { orgId: 1, total: 40 },
  );
  const viewer = { orgId: 1, showSchoolResults: true, marksOwnRow: true };

  it('drops who has not scored, keeps the service’s places and lets equal scores share one', () => {
    // The best total, 50, sets the full width, so 40 gives 80% and 30 gives 60%. Both 40s share
    // place 2, the 30 keeps the 9 it came with, and the 0 is gone.
    expect(presented(scores, 'total', viewer).map(({ position, width, theme }) => [position, width, theme])).toEqual([
      [1, '100%', 'bg-warn-8'],
      [2, '80%', 'bg-accent-5'],
      [2, '80%', 'bg-warn-5'],
      [9, '60%', 'bg-warn-5'],
    ]);
  });

  it('numbers a school’s rows among themselves where the event hides the others', () => {
    const own = presented(scores, 'total', { ...viewer, showSchoolResults: false }).filter(({ awayTeam }) => !awayTeam);
    // Without the other school the totals are 40, 40 and 30, so the places are 1, 1 and 2.
    expect(own.map(({ position }) => position)).toEqual([1, 1, 2]);
  });

  it.each([
    [{ nearby: 'Nearby' }, 'nearby'],
    [{ schoolType: 'Primary', lea: 'NORTH shire' }, 'North Shire primary'],
    [{ schoolType: 'Primary', lea: 'northshire', nearby: 'Nearby' }, 'nearby, Northshire primary'],
    [{ region: 'Fenshire' }, ''],
  ])('words the filters %j', (titles, words) => {
    // Each title becomes a filter of its own. A region alone gives no words.
    const filters = Object.entries(titles).map(([type, title]) => ({ type, title }) as ViruSchoolFilter);
    expect(filterWords(filters)).toBe(words);
  });

  it('gives two classes of one name each its own total, and loses none that one list lacks', () => {
    const robins = { orgId: 1, band_name: 'Robins' };
    const totals = rows({ ...robins, bandId: 1, total: 100 }, { ...robins, bandId: 2, total: 70 });
    const averages = rows({ ...robins, bandId: 1, userAvg: 4.5 }, { ...robins, bandId: 2, userAvg: 7 });
    const file = withBothScores(
      [...totals, ...rows({ bandId: 3, total: 5, userAvg: 1 })],
      [...averages, ...rows({ bandId: 4, total: 9, userAvg: 3 })],
      'bandId',
    );
    // The order follows the average, so class 2 with 7 leads although its total is lower. The 4.5
    // of class 1 is rounded to 5. Classes 3 and 4 are each in one list only and still appear.
    expect(file.map(({ position, score, total }) => [position, score, total])).toEqual([
      [1, 7, 70],
      [2, 5, 100],
      [3, 3, 9],
      [4, 1, 5],
    ]);
  });
});
