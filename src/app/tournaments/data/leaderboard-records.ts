import type { LeaderboardPage } from '#app/core/net/endpoints/tournament/viru-records';
import type { AreaResult, PupilResult, RankBy, SchoolResult } from '#app/core/net/endpoints/tournament/viru2-records';

/** The filters that show only schools like the viewer's own, in the order of their buttons. */
export const schoolFilterTypes = ['schoolType', 'nearby', 'region', 'country', 'ukSubCountry', 'ukSubRegion'] as const;
export type SchoolFilterType = (typeof schoolFilterTypes)[number];

export interface PlayingClass {
  readonly id: number;
  readonly name: string;
}

/** The settings with which a leaderboard is shown. A missing flag is off. */
export interface Viru2LeaderboardFilter extends Readonly<Partial<Record<SchoolFilterType | 'onlyMySchool', boolean>>> {
  readonly rankBy: RankBy;
  /** A class of the viewer's school: only its pupils are shown. */
  readonly band?: PlayingClass | null;
  readonly activeFiltersCount?: number;
  /** Set when the leaderboard is renewed by itself. It has no effect, since the stored answer has expired by then. */
  readonly bypassCache?: boolean;
}

/** A row of any leaderboard, as the server sends it. */
export type ServerRow = Partial<AreaResult & SchoolResult & PupilResult>;

/** A row that is ready for display. */
export interface RankedRow extends ServerRow {
  id: string;
  position: number;
  score: number;
  name: string;
  /** What stands below the name: a school's region, a class's school or a pupil's class. */
  name3?: string;
  /** The row is that of the viewer's own school or area. */
  highlight: boolean;
  /** The row has earned a certificate. */
  award: boolean;
}

export type RankedPage = LeaderboardPage<RankedRow>;
