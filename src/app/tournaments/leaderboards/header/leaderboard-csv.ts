/*
 * Turns ranked rows into the records, column titles and file name key for a spreadsheet. The
 * board's type picks one of three layouts, which map each column title to a function that reads
 * one cell from a row. The rows are put in order of place, and the chosen functions are then run
 * on each.
 */
import type { CsvCell } from '#app/core/platform/csv-export';
import type { RankedRow } from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';

type Columns = Record<string, (row: RankedRow) => CsvCell>;

const position = (row: RankedRow) => row.position;
/**
 * With `||` instead of `??`, an empty name becomes a dash too, not just a missing one.
 */
const organisation = ({ orgName }: RankedRow) => orgName || '-';
const battleGroup = ({ className }: RankedRow) => className || '-';
const average = ({ userAvg }: RankedRow) => userAvg;
const total = (row: RankedRow) => row.total;

/**
 * The order of the entries in `columns` is the order of the columns in the file.
 */
const layouts: Record<'pupil' | 'class' | 'school', { fileName: string; columns: Columns }> = {
  pupil: {
    fileName: 'viru.pupilResultsViruName',
    columns: {
      Position: position,
      Name: (row) => row.nameString,
      'Battle Group': battleGroup,
      Score: (row) => row.score,
    },
  },
  class: {
    fileName: 'viru.competitionResultsViruName',
    columns: {
      Position: position,
      'Battle Group': battleGroup,
      Organisation: organisation,
      'Class Average Correct': average,
      'Class Total Correct': total,
    },
  },
  school: {
    fileName: 'viru.schoolResultsViruName',
    columns: {
      Position: position,
      Organisation: organisation,
      'School Average Correct': average,
      'School Total Correct': total,
    },
  },
};

/**
 * Prepares a leaderboard for a spreadsheet: one record for each row, with the columns' titles as its fields, and the
 * key of the file's name.
 */
export function leaderboardCsv(type: Viru2LeaderboardKind['type'], rows: readonly RankedRow[]) {
  // Kinds without a layout of their own, such as 'region', take the school's.
  const { fileName, columns } = layouts[type === 'pupil' || type === 'class' ? type : 'school'];
  // `toSorted` makes a copy, so the caller's array keeps its order.
  const records = rows
    .toSorted((one, other) => one.position - other.position)
    .map((row) => Object.fromEntries(Object.entries(columns).map(([header, cell]) => [header, cell(row)])));
  return { fileName, headers: Object.keys(columns), records };
}
