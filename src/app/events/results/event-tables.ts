import type { LeaderboardRow, ViruEvent, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';

/**
 * The fields of an event that its results need. Custom events, national events and the entries of a school's list all
 * have them.
 */
export interface RankedEvent
  extends
    Pick<ViruEvent, 'id' | 'name' | 'status' | 'start' | 'end' | 'showSchoolResults'>,
    Partial<Pick<ViruEvent, 'styles' | 'safeBannerImgUrl'>> {
  isCustomViru?: unknown;
  /** The filters of the schools' table. Some events have a text here, which means that there are none. */
  schoolFilters?: unknown;
}

/** The service sends so many rows of a table at most. */
export const mostRows = 300;

export type TableType = 'school' | 'band' | 'pupil';
export type Measure = 'userAvg' | 'total';

interface Viewer {
  /** The id of the school that looks at the table, or 0 if there is none. */
  orgId: number;
  /** If this is off, the rows of the own school are numbered 1, 2, 3… */
  showSchoolResults: boolean;
  /** Whether pupils see their own row in another colour. */
  marksOwnRow: boolean;
}

/**
 * Prepares the rows for display. Those without a score are left out; the others are sorted, the best first, and get
 * their place, colour and length of bar.
 */
export function presented(rows: readonly LeaderboardRow[], measure: Measure, viewer: Viewer): LeaderboardRow[] {
  const scored = rows.filter((row) => row[measure]).sort((one, other) => other[measure] - one[measure]);
  let place = 0;
  let previous: number | undefined;
  return scored.map((row) => {
    const home = row.orgId === viewer.orgId;
    let { position } = row;
    if (home || viewer.showSchoolResults) {
      if (row[measure] !== previous) place++;
      previous = row[measure];
      position = (viewer.showSchoolResults && position) || place;
    }
    const own = !!row.active && viewer.marksOwnRow;
    return {
      ...row,
      // The row needs this id to show signed-in pupils their own name even if it is hidden from others.
      id: row.userId ?? row.id,
      position,
      width: `${(100 * row[measure]) / scored[0][measure]}%`,
      theme: own ? 'bg-accent-5' : home ? 'bg-warn-5' : 'bg-warn-8',
      awayTeam: !own && !home,
    };
  });
}

export const titleCase = (text: string): string =>
  text.toLowerCase().replace(/(^|\s)\S/g, (initial) => initial.toUpperCase());

/** Describes the chosen filters, as in "nearby, Northshire primary" schools. Empty if there are none. */
export function filterWords(filters: readonly ViruSchoolFilter[]): string {
  const titleOf = (type: string) => filters.find((filter) => filter.type === type)?.title ?? '';
  const words = [titleOf('nearby').toLowerCase(), titleCase(titleOf('lea')), titleOf('schoolType').toLowerCase()];
  return words.every(Boolean) ? `${words[0]}, ${words[1]} ${words[2]}` : words.filter(Boolean).join(' ');
}

/**
 * Puts both scores of each school or class into one row. The rows are sorted by their rounded average and numbered 1,
 * 2, 3…; those without an average come last.
 */
export function withBothScores(
  totals: readonly LeaderboardRow[],
  averages: readonly LeaderboardRow[],
  key: 'orgId' | 'bandId',
) {
  const totalOf = new Map(totals.map((row) => [row[key], row]));
  const averaged = new Set(averages.map((row) => row[key]));
  return [
    ...averages.toSorted((one, other) => Math.round(other.userAvg) - Math.round(one.userAvg)),
    ...totals.filter((row) => !averaged.has(row[key])),
  ].map((row, index) => {
    const entry = totalOf.get(row[key]) ?? row;
    return {
      position: index + 1,
      group: entry.band_name || entry.bandName || '-',
      org: entry.org_name || entry.orgName || '-',
      score: Math.round(row.userAvg),
      total: entry.total,
    };
  });
}
