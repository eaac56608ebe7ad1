/*
 * Checks the weekly schedule of set tables from end to end: where the first week begins, the empty
 * table built from it, the reading of saved rows back into that table, and the map by week start
 * in which a week is later found. Fake timers fix the date only in the first test, so the others
 * count from the present week.
 */
import {
  findWeek,
  generateSchedule,
  getActiveTables,
  getLastSunday,
  makeScheduleTable,
  parseSchedule,
} from './band-schedule';

const week = 7 * 86_400;

describe('weekly schedule of the set tables', () => {
  afterEach(() => vi.useRealTimers());

  it('begins on the last Sunday by the local calendar', () => {
    // months that differ between here and UTC are the case that goes wrong
    const days = {
      '2026-07-01T08:00': '2026-06-28',
      '2026-01-31T20:00': '2026-01-25',
      '2026-03-08T10:00': '2026-03-08',
    };
    // 1 July 2026 is a Wednesday: day 1 minus 3 is day -2 of July, which `Date.UTC` carries back
    // to 28 June. A Sunday stays itself.
    for (const [now, sunday] of Object.entries(days)) {
      vi.useFakeTimers({ now: new Date(now) });
      expect(getLastSunday().toISOString()).toBe(`${sunday}T00:00:00.000Z`);
    }
    const table = makeScheduleTable();
    expect(table).toHaveLength(52);
    expect(new Set(table.map((row) => row.to - row.from))).toEqual(new Set([6 * 86_400]));
    expect(table[51].from - table[0].from).toBe(51 * week);
  });

  it('finds saved weeks again, also after some of them are over', () => {
    const rows = makeScheduleTable();
    rows[0].tables[3] = true;
    rows[2].tables[7] = true;
    // Saved a week ago, with an hour's clock change: old row 2 lands an hour from row 1, while old
    // row 0 is 167 hours from the nearest row, beyond the 100 allowed, and is dropped.
    const shifted = rows.map((row) => ({ ...row, from: row.from - week + 3600, to: row.to - week + 3600 }));
    const parsed = parseSchedule(JSON.stringify(shifted));
    expect(parsed[1].tables[7]).toBe(true);
    expect(parsed.filter((row) => getActiveTables(row)[0] !== 'All')).toHaveLength(1);
    expect(parseSchedule('')).toHaveLength(52);
  });

  it('writes the weeks that have tables, and only allowed ones', () => {
    const rows = makeScheduleTable();
    rows[1].tables[3] = true;
    expect(generateSchedule(rows)).toEqual({ [rows[1].from]: { 3: 'On' } });
    const allowed = generateSchedule(rows, [2, 5]);
    expect(allowed).toEqual({ [rows[1].from]: {} });
    // Time zones move the start of a week by less than ten hours.
    const tenHours = 10 * 3600;
    expect(findWeek(allowed, rows[1].from + tenHours - 1)).toEqual({});
    expect(findWeek(allowed, rows[1].from + tenHours)).toBeUndefined();
  });
});
