import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';

/** A week in the table in which the set tables are edited. It goes from Sunday to Saturday, in UTC. */
interface ScheduleWeekRow {
  start: Dayjs;
  /** The start in unix seconds; `to` is the end. */
  from: number;
  end: Dayjs;
  to: number;
  /** Each table from 2 to 12, and whether it is set that week. */
  tables: Record<number, boolean>;
}

/** The set tables of each week, by the week's start in unix seconds. */
type ScheduleWeekMap = Record<string, Record<string, 'On'>>;

type StoredWeek = Pick<ScheduleWeekRow, 'from' | 'to' | 'tables'>;

const weeks = 52;
/**
 * How far the two ends of a stored row may be off, for it to fill a week of the table. Changes of clocks or time zones
 * move them.
 */
const sameWeekSeconds = 100 * 3600;
/** How far the start of a week may be off when `findWeek` looks for it. */
const sameStartSeconds = 10 * 3600;

/** The Sunday that begins the user's current week, at midnight UTC. */
export function getLastSunday(): Dayjs {
  const now = new Date(serverClock.now());
  return DateFactory.utc(Date.UTC(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay()));
}

/** An empty table of the current week and the 51 after it. */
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
 * The weeks in which any table is set, in the form that `findWeek` reads.
 * @param allowed leaves out all other tables; a week that is left with none stays, empty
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

/** Makes the editing table from the JSON text of its own rows, as saved earlier. Weeks that are over are left out. */
export function parseSchedule(text: string | null | undefined): ScheduleWeekRow[] {
  const rows = makeScheduleTable();
  const stored = Object.values(text ? (JSON.parse(text) as Record<string, StoredWeek>) : {});
  for (const week of stored) {
    const from = Number(week.from);
    const to = Number(week.to);
    const row = rows.find(
      (row) => Math.abs(row.from - from) <= sameWeekSeconds && Math.abs(row.to - to) <= sameWeekSeconds,
    );
    if (!row) continue;
    row.from = from;
    row.to = to;
    for (const table of setTablesOf(week)) row.tables[Number(table)] = week.tables[Number(table)];
  }
  return rows;
}

/**
 * Finds the set tables of a week.
 * @param time the week's start in unix seconds; time zones may move it by up to ten hours
 */
export function findWeek(schedule: ScheduleWeekMap, time: number): Record<string, 'On'> | undefined {
  const start = Object.keys(schedule).find((start) => Math.abs(Number(start) - time) < sameStartSeconds);
  return start === undefined ? undefined : schedule[start];
}

/** The set tables of a week, or "All" when none is set. */
export function getActiveTables(row?: Partial<StoredWeek> | null): string[] {
  const tables = row?.tables ? setTablesOf(row as StoredWeek) : [];
  return tables.length ? tables : ['All'];
}

function setTablesOf({ tables }: Pick<StoredWeek, 'tables'>): string[] {
  return Object.keys(tables ?? {}).filter((table) => tables[Number(table)]);
}
