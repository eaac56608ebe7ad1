import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';

/** A week of the set tables as the editing table shows it: Sunday to Saturday in UTC. */
interface ScheduleWeekRow {
  start: Dayjs;
  /** `start` and `end` in unix seconds. */
  from: number;
  end: Dayjs;
  to: number;
  /** Each table from 2 to 12, and whether it is set that week. */
  tables: Record<number, boolean>;
}

/** The tables of each week, by its start in unix seconds. */
type ScheduleWeekMap = Record<string, Record<string, 'On'>>;

type StoredWeek = Pick<ScheduleWeekRow, 'from' | 'to' | 'tables'>;

const weeks = 52;
/** A stored week that starts this many seconds off, by a change of clocks or of zone, is still the same week. */
const sameWeekSeconds = 360_000;
const sameStartSeconds = 36_000;

/** Midnight in UTC of the Sunday that begins the current week where the user is. */
export function getLastSunday(): Dayjs {
  const now = new Date(serverClock.now());
  return DateFactory.utc(Date.UTC(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay()));
}

/** The current week and the 51 after it, no table set. */
export function makeScheduleTable(): ScheduleWeekRow[] {
  const sunday = getLastSunday();
  return Array.from({ length: weeks }, (_, week) => {
    const start = sunday.add(7 * week, 'day');
    const end = start.add(6, 'day');
    const tables = Object.fromEntries(Array.from({ length: 11 }, (_, index) => [index + 2, false]));
    return { start, from: start.unix(), end, to: end.unix(), tables };
  });
}

/**
 * The weeks in which any table is set.
 * @param allowed only these tables; a week that is left with none stays, empty
 */
export function generateSchedule(rows: readonly StoredWeek[], allowed?: readonly number[] | null): ScheduleWeekMap {
  const schedule: ScheduleWeekMap = {};
  for (const row of rows) {
    const tables = setTablesOf(row);
    if (!tables.length) continue;
    const kept = allowed?.length ? tables.filter((table) => allowed.includes(Number(table))) : tables;
    schedule[Math.round(row.from)] = Object.fromEntries(kept.map((table) => [table, 'On']));
  }
  return schedule;
}

/** Lays a saved schedule over a fresh table; weeks that are over have no row there and are left out. */
export function parseSchedule(text: string | null | undefined): ScheduleWeekRow[] {
  const table = makeScheduleTable();
  const stored = Object.values(text ? (JSON.parse(text) as Record<string, StoredWeek>) : {});
  for (const week of stored) {
    const from = Number(week.from);
    const to = Number(week.to);
    const row = table.find(
      (row) => Math.abs(row.from - from) <= sameWeekSeconds && Math.abs(row.to - to) <= sameWeekSeconds,
    );
    if (!row) continue;
    row.from = from;
    row.to = to;
    for (const table of setTablesOf(week)) row.tables[Number(table)] = week.tables[Number(table)];
  }
  return table;
}

/** @param time the start of a week in unix seconds, give or take the ten hours that time zones make */
export function findWeek(schedule: ScheduleWeekMap, time: number): Record<string, 'On'> | undefined {
  const start = Object.keys(schedule).find((start) => Math.abs(Number(start) - time) < sameStartSeconds);
  return start === undefined ? undefined : schedule[start];
}

/** The week's tables, or "All" when none is chosen. */
export function getActiveTables(row?: Partial<StoredWeek> | null): string[] {
  const tables = row?.tables ? setTablesOf(row as StoredWeek) : [];
  return tables.length ? tables : ['All'];
}

function setTablesOf({ tables }: Pick<StoredWeek, 'tables'>): string[] {
  return Object.keys(tables ?? {}).filter((table) => tables[Number(table)]);
}
