import {
  type PlayingClass,
  type SchoolFilterType,
  schoolFilterTypes,
  type Viru2LeaderboardFilter,
} from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';

/** What the viewer has changed: a filter that is now on or off, or the chosen class. Null stands for all classes. */
export type FilterChange = { filter: SchoolFilterType | 'onlyMySchool'; on: boolean } | { band: PlayingClass | null };

/** These areas lie within each other, so only one of them can be on. */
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
 * Applies a change and gives the complete new settings, without any that this kind of leaderboard doesn't have.
 * @param change missing when only the kind has changed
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
