import type { ViruLeaderboardSetting } from '#app/core/net/endpoints/tournament/viru-records';
import type { RankBy } from '#app/core/net/endpoints/tournament/viru2-records';
import type { SchoolFilterType } from '#app/tournaments/data/leaderboard-records';

/**
 * A kind of leaderboard: what it ranks, by which scores, and which filters it has. The whole record goes to the server
 * when certificates are printed.
 */
export interface Viru2LeaderboardKind {
  readonly id: number;
  /** The server prints this name on certificates. An event may have its own name for it. */
  readonly name: string;
  readonly icon: string;
  readonly type: ViruLeaderboardSetting['type'];
  readonly filters: Readonly<Record<SchoolFilterType | 'onlyMySchool' | 'band', boolean>>;
  readonly scores: Readonly<Record<RankBy, boolean>>;
  /** Whether the event has this kind. No screen reads it, since only such kinds are offered. */
  readonly enabled: boolean;
}

type Entry = Pick<Viru2LeaderboardKind, 'id' | 'name' | 'type' | 'icon'>;

function kindOf(entry: Entry): Viru2LeaderboardKind {
  const band = entry.type === 'pupil';
  const onlyMySchool = band || entry.type === 'class';
  const byPlace = onlyMySchool || entry.type === 'school';
  const places = { nearby: byPlace, region: byPlace, country: byPlace, ukSubCountry: byPlace, ukSubRegion: byPlace };
  return {
    ...entry,
    filters: { schoolType: true, ...places, onlyMySchool, band },
    scores: { userAvg: entry.type !== 'pupil', total: true },
    enabled: false,
  };
}

/** All kinds, in the order of their buttons. */
export const viru2LeaderboardKinds: readonly Viru2LeaderboardKind[] = [
  kindOf({ id: 1, name: 'Regional', type: 'region', icon: 'flag' }),
  kindOf({ id: 5, name: 'Country', type: 'country', icon: 'public' }),
  kindOf({ id: 6, name: 'Nation', type: 'ukSubCountry', icon: 'public' }),
  kindOf({ id: 7, name: 'Region', type: 'ukSubRegion', icon: 'public' }),
  kindOf({ id: 2, name: 'School', type: 'school', icon: 'school' }),
  kindOf({ id: 3, name: 'Class', type: 'class', icon: 'groups' }),
  kindOf({ id: 4, name: 'Student', type: 'pupil', icon: 'person' }),
];

/** Nations and regions of the United Kingdom are of no use to schools elsewhere. */
export const isUkOnly = (type: string): boolean => type === 'ukSubCountry' || type === 'ukSubRegion';

/** The kinds that an event offers to the viewer. */
export function buildLeaderboards(
  settings: readonly ViruLeaderboardSetting[] | null | undefined,
  isUkSchool: boolean,
): Viru2LeaderboardKind[] {
  return viru2LeaderboardKinds.flatMap((kind) => {
    const own = settings?.findLast(({ type }) => type === kind.type);
    const isOffered = own?.enabled && (isUkSchool || !isUkOnly(kind.type));
    return isOffered ? [{ ...kind, enabled: true, name: own.name || kind.name }] : [];
  });
}
