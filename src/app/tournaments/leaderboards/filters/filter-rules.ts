import {
  type PlayingClass,
  type SchoolFilterType,
  schoolFilterTypes,
  type Viru2LeaderboardFilter,
} from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';

/** What the viewer did: flipped a filter, or chose a class (none for all classes). */
export type FilterChange = { filter: SchoolFilterType | 'onlyMySchool'; on: boolean } | { band: PlayingClass | null };

/** One lies within the other, so only one of them is ever on. */
const nestedPlaces: readonly string[] = ['country', 'ukSubCountry', 'ukSubRegion'];

const allOff = (types: readonly string[]) => Object.fromEntries(types.map((type) => [type, false]));

function ticked(settings: Viru2LeaderboardFilter, change: FilterChange): Viru2LeaderboardFilter {
  if ('band' in change) {
    return { ...(change.band ? ticked(settings, { filter: 'onlyMySchool', on: true }) : settings), band: change.band };
  }
  const { filter, on } = change;
  const rivals = filter === 'onlyMySchool' ? schoolFilterTypes : nestedPlaces.includes(filter) ? nestedPlaces : [];
  return { ...settings, ...(on && allOff(rivals)), [filter]: on };
}

/**
 * The complete settings after a change, with nothing in them that the kind doesn't allow.
 * @param change none when only the kind has changed
 */
export function settingsAfter(
  { filters, scores }: Viru2LeaderboardKind,
  settings: Viru2LeaderboardFilter,
  change?: FilterChange,
): Viru2LeaderboardFilter {
  const wanted = change ? ticked(settings, change) : settings;
  const on = schoolFilterTypes.filter((type) => wanted[type] && filters[type]);
  const onlyMySchool = !!wanted.onlyMySchool && filters.onlyMySchool && !on.length;
  const band = (onlyMySchool && filters.band && wanted.band) || null;
  return {
    ...Object.fromEntries(schoolFilterTypes.map((type) => [type, on.includes(type)])),
    rankBy: scores[wanted.rankBy] ? wanted.rankBy : scores.userAvg ? 'userAvg' : 'total',
    onlyMySchool,
    band,
    activeFiltersCount: on.length + Number(onlyMySchool) + Number(!!band),
  };
}
