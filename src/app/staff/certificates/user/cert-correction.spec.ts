/*
 * Checks how stored records, suggested ones and manual ones combine into a correction, and how the
 * form for manual records is validated. Small builders make the records and a `CertCorrection`
 * whose duplicates are already resolved. The tests then press what a user would press and compare
 * rows, counts and the confirmation. Rows are looked up anew after each change, because a row
 * carries its fate from the moment it was computed.
 */
import { signal } from '@angular/core';
import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { CertCorrection, type FinalRow } from './cert-correction';
import { findDuplicateGroups } from './duplicate-groups';
import { completeRecord, getNewRecordFormError, timestampOf } from './manual-record';

/**
 * Without a given speed the record lies in the middle of its level, for example 4500 for level 4.
 * A multiple of 1000, such as 4000, marks it as being at a threshold.
 */
const record = (id: number | null, level: number, timestamp: number, speed = level * 1000 + 500): CertRecord => ({
  id,
  level,
  timestamp,
  studio_speed_ms: speed,
  has_threshold_speed: speed % 1000 === 0,
});

/** @param kept ids of the records to keep of levels that have several */
function correctionOf(currentRecords: CertRecord[], newRecords: CertRecord[] = [], kept: number[] = []) {
  // Each doubled level needs one of its ids in `kept`; otherwise `find` returns undefined and the
  // setup throws.
  const duplicateGroups = findDuplicateGroups(currentRecords).map((group) => ({
    ...group,
    selectedRecordId: group.records.find(({ id }) => kept.includes(id!))!.id,
  }));
  return new CertCorrection(signal({ userId: 7, currentRecords, newRecords, duplicateGroups }));
}

const standings = (correction: CertCorrection) =>
  correction.finalRows().map(({ kind, corrected: { level, speed } }) => `${kind} ${level} ${speed}`);

it('groups the records of a doubled level, oldest first', () => {
  const groups = findDuplicateGroups([record(1, 6, 30), record(2, 3, 20), record(3, 6, 10), record(4, 3, 20)]);
  // Levels come in ascending order. Records 2 and 4 share the timestamp 20 and keep their input
  // order, since the sort is stable.
  expect(groups.map(({ level, records }) => [level, ...records.map(({ id }) => id)])).toEqual([
    [3, 2, 4],
    [6, 3, 1],
  ]);
});

it('lowers a speed at a threshold, and with it perhaps the level', () => {
  const correction = correctionOf([record(1, 4, 10, 4000), record(2, 5, 5, 6000)]);
  // 6000 becomes 5999 and stays in level 5, whereas 4000 becomes 3999 and falls to level 3. The
  // record with timestamp 5 comes before the one with 10.
  expect(standings(correction)).toEqual(['current 5 5999', 'current 3 3999']);
  expect(correction.counts()).toMatchObject({ thresholds: 2, levelChanges: 1, added: 0, deleted: 0 });
  expect(correction.hasChanges()).toBe(true);
  // Nothing is sent for thresholds, although they count as changes, because the service lowers
  // those speeds itself.
  expect(correction.confirmation()).toEqual({ deletedIds: [], addedRecords: [], modifiedRecords: [] });
});

it('sends what was deleted by hand, then the duplicates, each once', () => {
  const records = [record(1, 6, 10), record(2, 6, 20), record(3, 5, 30), record(4, 4, 40)];
  const correction = correctionOf(records, [record(null, 3, 50)], [2]);
  const row = (id: number) => correction.currentRows().find((row) => row.record.id === id)!;
  // Record 1 is a duplicate already, as 2 was kept, so its toggle does nothing and its id comes
  // last, from the duplicates.
  for (const id of [4, 1, 3]) correction.toggleManualDelete(row(id));
  expect(correction.confirmation().deletedIds).toEqual([4, 3, 1]);
  correction.toggleManualDelete(row(4));
  expect(correction.confirmation().deletedIds).toEqual([3, 1]);
  // Three remain: the stored records 2 and 4, and the suggested one of level 3.
  expect(correction.counts()).toMatchObject({ deletedByHand: 1, duplicates: 1, final: 3 });
});

it('gives no level to two records, whichever way the second comes', () => {
  const [stored, filled] = [record(1, 4, 10, 4000), record(null, 5, 5)];
  const correction = correctionOf([stored], [filled]);
  const manual = (level: number) => ({ level, timestamp: 20, studioSpeedMs: level * 1000 + 1 });
  // The stored record has level 4 but speed 4000, so it will end up in level 3. That makes level 3
  // taken and level 4 free.
  expect(correction.add(manual(3))).toBe(false);
  expect(correction.add(manual(4))).toBe(true);

  correction.exclude(filled);
  expect(correction.add(manual(5))).toBe(true);
  expect(correction.include(filled)).toBe(false);

  // Deleting the stored record frees level 3. Once a manual record has taken it, the deletion
  // can't be undone.
  correction.toggleManualDelete(correction.currentRows()[0]!);
  expect(correction.add(manual(3))).toBe(true);
  expect(correction.toggleManualDelete(correction.currentRows()[0]!)).toBe(false);

  // The kind matters here: the excluded suggestion is also a row of level 5, and it sorts first.
  const isFifth = ({ kind, corrected }: FinalRow) => kind === 'manual' && corrected.level === 5;
  correction.removeManual(correction.finalRows().find(isFifth)!.record);
  expect(correction.include(filled)).toBe(true);
  expect(correction.confirmation()).toMatchObject({
    deletedIds: [1],
    addedRecords: [filled, { level: 4 }, { level: 3 }],
  });
});

// Both records end up in level 3, the first through its lowered speed. Only a manual record blocks
// the way back, so the deletion can still be undone.
it('takes back a deletion although another record has had the same level from the start', () => {
  const correction = correctionOf([record(1, 4, 10, 4000), record(2, 3, 20, 3500)]);
  const row = () => correction.currentRows()[0]!;
  expect(row().corrected.level).toBe(3);
  correction.toggleManualDelete(row());
  expect(correction.toggleManualDelete(row())).toBe(true);
  expect(correction.confirmation().deletedIds).toEqual([]);
});

// Level 10 takes speeds from 10001 to 11000 ms, and level 4 from 4001 ms. A time of 0 counts as no date.
it.each([
  ['', '2026-03-01', '', undefined],
  ['11', '', '', 'levelRange'],
  ['3', '1970-01-01', '3500', 'dateFormat'],
  ['3', 'soon', '3500', 'dateFormat'],
  ['3', '1969-12-31', '3500', 'dateInvalid'],
  ['3', '2026-03-01', '0', 'speedPositive'],
  ['10', '2026-03-01', '11000', undefined],
  ['10', '2026-03-01', '11001', 'speedRange'],
  ['4', '2026-03-01', '4000', 'speedRange'],
])('a record by hand of level "%s", day "%s" and speed "%s": %s', (level, dateString, speed, fault) => {
  const number = (text: string) => (text ? Number(text) : null);
  // 1970-01-01 gives 0 and "soon" gives NaN, both falsy and so reported as a wrong format;
  // 1969-12-31 gives -86400 and fails as a date that is too early.
  const form = { level: number(level), dateString, timestamp: timestampOf(dateString), studioSpeedMs: number(speed) };
  expect(getNewRecordFormError(form)?.key).toBe(fault && `ADMIN.recalcUser.${fault}`);
  // The first row has no fault, yet no record comes of it, because empty fields are tolerated but
  // not complete.
  expect(!!completeRecord(form)).toBe(!fault && !!level);
});
