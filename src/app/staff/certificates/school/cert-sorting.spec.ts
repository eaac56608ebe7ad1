/*
 * Checks the order of the list and the ticking against the same six pupils. They cover each group:
 * nothing wrong, corrupted with and without counted issues, repairable, and repairable only
 * because of speeds at the limit.
 */
import { TestBed } from '@angular/core/testing';
import type { CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';
import { CertSelectionService } from './cert-selection.service';
import { CertSortingService } from './cert-sorting.service';

/**
 * `issues` becomes the number of duplicates and makes the pupil repairable if above 0; `own` comes
 * last and overrides both.
 */
const pupil = (userId: number, issues: number, own: Partial<CertScanUser> = {}): CertScanUser => ({
  userId,
  firstName: 'Ada',
  lastName: 'Oakes',
  duplicateCount: issues,
  missingLevelCount: 0,
  totalRecords: 4,
  hasCorruptedData: false,
  canAutoFix: issues > 0,
  ...own,
});
const corrupted = { hasCorruptedData: true, canAutoFix: false };
const users = [
  pupil(1, 0),
  pupil(2, 9, corrupted),
  pupil(3, 3),
  pupil(4, 0, corrupted),
  pupil(5, 0),
  // A speed exactly at the limit between two levels can be repaired and counts for the order, but isn't an issue.
  pupil(6, 0, { thresholdSpeedCount: 5, canAutoFix: true }),
];

it('puts whoever can be repaired first, most issues first, and leaves the others in their order', () => {
  const sorting = TestBed.inject(CertSortingService);
  // 6 has 5 issues and 3 has 3, so they lead. 2 stands behind them despite its 9, because
  // corruption outweighs the count.
  expect(sorting.sortUsersBySeverity(users).map(({ userId }) => userId)).toEqual([6, 3, 2, 4, 1, 5]);
  expect(users.filter((user) => sorting.hasIssues(user)).map(({ userId }) => userId)).toEqual([2, 3, 4]);
});

it('repairs of the ticked pupils those that the service can repair', () => {
  const selection = TestBed.configureTestingModule({ providers: [CertSelectionService] }).inject(CertSelectionService);
  selection.selectAll(users.map(({ userId }) => userId));
  expect([selection.allSelected(users), selection.someSelected(users)]).toEqual([true, false]);
  selection.toggleUser(6);
  expect([selection.allSelected(users), selection.someSelected(users)]).toEqual([false, true]);
  // With 6 unticked, 1 to 5 remain, and of these only 3 is repairable.
  expect(selection.getSelectedAutoFixableUsers(users).map(({ userId }) => userId)).toEqual([3]);
  selection.selectAutoFixable(users);
  // The earlier ticks are replaced, not added to: 3 and 6 remain.
  expect(selection.selectedCount()).toBe(2);
});
