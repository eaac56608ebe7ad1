import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import type { OrgStudentStats, StudentStatsRow } from '#app/core/net/endpoints/school/org-stats.api';

/** Stands for a missing speed. It is sorted after all others, and the pipes show it as missing. */
const NO_SPEED = 999;

/** A row of the charts. Each field has the name of the column that is sorted by it. */
export interface ChartRow {
  id: number;
  name: string;
  vorlname: string;
  studio_baseline: number;
  average_time: number;
  /** The speed again: the status depends only on it, so its column is sorted in the same way. */
  vorlstatus: number;
  total_coins: number;
  maths: string;
  pastoral: string;
  user_yeargroup: string;
  is_teacher: boolean;
}

export type ChartColumn = Exclude<keyof ChartRow, 'id' | 'is_teacher'>;

export function chartRow(member: StudentStatsRow | FamilyMember): ChartRow {
  const row = member as Partial<StudentStatsRow & FamilyMember>;
  const speed = Number(member.average_time) || NO_SPEED;
  return {
    id: Number(member.id),
    name: member.name ?? '',
    vorlname: member.vorlname ?? '',
    studio_baseline: Number(row.studio_baseline) || Number(row.baseline_speed) || NO_SPEED,
    average_time: speed,
    vorlstatus: speed,
    total_coins: Number(member.total_coins) || 0,
    maths: row.maths ?? '',
    pastoral: row.pastoral ?? '',
    user_yeargroup: row.user_yeargroup ?? '',
    is_teacher: !!row.is_teacher,
  };
}

export function chartColumns(
  { showChart, nameFormat }: Pick<OrgStudentStats, 'showChart' | 'nameFormat'>,
  { isMerrowin, isSchool, narrow }: { isMerrowin: boolean; isSchool: boolean; narrow: boolean },
): ChartColumn[] {
  const columns: ChartColumn[] = [];
  if (nameFormat === 'initial' || nameFormat === 'both') columns.push('name');
  if (nameFormat === 'vorl' || nameFormat === 'both') columns.push('vorlname');
  if (showChart !== 'no') columns.push('studio_baseline', 'average_time', 'vorlstatus', 'total_coins');
  // The second edition has the year right after the first column, and no classes.
  if (isSchool && isMerrowin) columns.splice(1, 0, 'user_yeargroup');
  else if (isSchool) columns.push('maths', 'pastoral', 'user_yeargroup');
  const wideOnly: ChartColumn[] = ['studio_baseline', 'pastoral', 'user_yeargroup'];
  return narrow ? columns.filter((column) => !wideOnly.includes(column)) : columns;
}

const alphabet = new Intl.Collator(undefined, { numeric: true });

/** Sorts the rows by a column. Rows with the same value there are sorted by speed, the fastest first. */
export function sortedRows(rows: readonly ChartRow[], column: ChartColumn, descending: boolean): ChartRow[] {
  return [...rows].sort((one, other) => {
    const [a, b] = [one[column], other[column]];
    const order = typeof a === 'number' ? a - Number(b) : alphabet.compare(a, String(b));
    return (descending ? -order : order) || one.average_time - other.average_time;
  });
}
