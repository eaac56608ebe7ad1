import type { LeaderboardPage } from '#app/core/net/endpoints/tournament/viru-records';
import type { AreaResult, PupilResult, RankBy, SchoolResult } from '#app/core/net/endpoints/tournament/viru2-records';

/** The filters that keep the schools which have something in common with the viewer's, in the order of their buttons. */
export const schoolFilterTypes = ['schoolType', 'nearby', 'region', 'country', 'ukSubCountry', 'ukSubRegion'] as const;
export type SchoolFilterType = (typeof schoolFilterTypes)[number];

export interface PlayingClass {
  readonly id: number;
  readonly name: string;
}

/** The view settings of a leaderboard. A flag that was never set counts as off. */
export interface Viru2LeaderboardFilter extends Readonly<Partial<Record<SchoolFilterType | 'onlyMySchool', boolean>>> {
  readonly rankBy: RankBy;
  /** Only this class of the viewer's school. */
  readonly band?: PlayingClass | null;
  readonly activeFiltersCount?: number;
  /** Marks an automatic reload. The kept answer has run out by then. */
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
  name3?: string;
  /** Of the viewer's school or area. */
  highlight: boolean;
  /** Earned a certificate. */
  award: boolean;
}

export type RankedPage = LeaderboardPage<RankedRow>;
