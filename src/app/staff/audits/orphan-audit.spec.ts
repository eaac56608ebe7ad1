/*
 * Checks the pure functions behind the audit screen: percentages, laying a scan over counts, and
 * working out which tables are still to be done.
 */
import { calcPercentage, incompleteTables, mergeResult, rowsOf, withOrphans } from './orphan-audit';

const counted = [
  { table: 'a', type: 'log', totalRows: 10 },
  { table: 'b', type: 'data', totalRows: null, status: 'failed' as const },
  { table: 'c', type: 'data', totalRows: 200, status: 'success' as const },
];

// 250 of 1,000,000 is 0.025 %, which one decimal place rounds to "0.0%"; an empty or uncounted
// table gets a dash.
it.each([
  [1_000_000, 250, '0.0%'],
  [200, 5, '2.5%'],
  [3, 1, '33.3%'],
  [0, 1, '—'],
  [null, 1, '—'],
])('of %s rows, %i orphans are %s', (total, orphaned, text) => {
  expect(calcPercentage(total, orphaned)).toBe(text);
});

it('lays a scan over the counted tables, which keep their totals', () => {
  // The total of 0 is falsy, so `withOrphans` keeps the counted 200, and 5 of 200 make 2.5 %.
  const scanned = [{ table: 'c', type: 'data', totalRows: 0, orphanedRows: 5, status: 'success' as const }];
  const rows = withOrphans(rowsOf(counted), scanned);
  expect(rows.map(({ table, totalRows, percentage }) => [table, totalRows, percentage])).toEqual([
    ['c', 200, '2.5%'],
    ['a', 10, '—'],
    ['b', null, '—'],
  ]);
});

it('offers to finish what failed, is missing or has no status', () => {
  const defs = ['a', 'b', 'c', 'd'].map((name) => ({ name, type: 'log' as const, description: '' }));
  // `a` has no status, `b` failed and `d` has no result.
  expect(incompleteTables(defs, counted).map(({ name }) => name)).toEqual(['a', 'b', 'd']);
  const merged = mergeResult(counted, { ...counted[1], totalRows: 3, status: 'success' });
  expect(merged.map(({ table }) => table)).toEqual(['a', 'c', 'b']);
});
