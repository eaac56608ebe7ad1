import type { LeaderboardRow, ViruEvent, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';

/** What the results read of an event; a custom one, a national one and an entry of a school's list all have it. */
export interface RankedEvent
  extends
    Pick<ViruEvent, 'id' | 'name' | 'status' | 'start' | 'end' | 'showSchoolResults'>,
    Partial<Pick<ViruEvent, 'styles' | 'safeBannerImgUrl'>> {
  isCustomViru?: unknown;
  /** Counts only as a list. */
  schoolFilters?: unknown;
}

export type TableType = 'school' | 'band' | 'pupil';
export type Measure = 'userAvg' | 'total';

interface Viewer {
  /** The school that the table is read for; 0 when there is none. */
  orgId: number;
  /** Off: the school's rows are numbered among themselves. */
  showSchoolResults: boolean;
  /** The pupil's own row gets a colour of its own. */
  marksOwnRow: boolean;
}

/** The rows that have scored, best first, each with its place, the length of its bar and its colour. */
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
      // The bar knows the viewer's own hidden row by it.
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

/** The words before "schools", such as "nearby, Northshire primary"; empty when no filter narrows the table. */
export function filterWords(filters: readonly ViruSchoolFilter[]): string {
  const titleOf = (type: string) => filters.find((filter) => filter.type === type)?.title ?? '';
  const words = [titleOf('nearby').toLowerCase(), titleCase(titleOf('lea')), titleOf('schoolType').toLowerCase()];
  return words.every(Boolean) ? `${words[0]}, ${words[1]} ${words[2]}` : words.filter(Boolean).join(' ');
}

/**
 * Each school or class once with both its scores, by whole average; equal averages get consecutive places.
 * One that only the totals hold comes last.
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
