import { BattleType, type Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruStyles } from '#app/core/net/endpoints/tournament/viru-records';

/** The legacy API sends numbers as texts as often as not. */
export type Numeric = number | string;
export type BattleStatus = 'past' | 'present' | 'future';

/** What tells of a row which side it stands for. */
export interface SideFields {
  battle_type?: Numeric;
  band_id?: Numeric | null;
  band_name?: string | null;
  gender?: string | null;
  /** A number, or a name that begins with "Year". */
  yeargroup?: Numeric | null;
  role_id?: Numeric | null;
}

/** A group's, a player's or a school's result. Cleaned, its `band_name` is the side's name as it is shown. */
export interface ResultRow extends SideFields {
  type?: 'band' | 'user' | 'school';
  id?: Numeric;
  total: number;
  user_avg?: number;
  user_count?: number;
  winner?: boolean;
  user_id?: number;
  bandbattle_id?: number;
  first_name?: string;
  last_name?: string;
  /** The viewer's own row. */
  active?: boolean;
}

type Score = { c: Numeric };

interface BattleFields {
  band1_id?: Numeric;
  band2_id?: Numeric;
  band_ids?: Numeric[];
  group_ids?: Numeric[];
  yeargroup1?: Numeric | null;
  yeargroup2?: Numeric | null;
  yeargroups?: Numeric[] | null;
  /** Not 0: scores count only between two times of day, "HH:mm" or "HH:mm:ss" in the school's zone. */
  restrictedTimes?: Numeric;
  restricted_start_time?: string;
  restricted_end_time?: string;
  /** Scores do not count just now. */
  restrictedActive?: boolean;
  startTime?: string;
  endTime?: string;
  results?: { home?: Score[]; away?: Score[] };
  userResults?: unknown;
  userResult?: unknown;
}

/** As the service sends it; `BattlesApi.processBotbs` completes it. Times are unix seconds. */
export interface RawBattle extends BattleFields {
  id: Numeric;
  start_ts: Numeric;
  end_ts: Numeric;
  battle_type: Numeric;
  title?: string;
  band1?: { name?: string } | null;
  hideResults?: Numeric;
  dailyLimitSetting?: Numeric;
  dailyLimitMinutes?: Numeric;
  groupResults?: ResultRow[];
  owner?: { id: Numeric } & Partial<Record<'salutation' | 'first_name' | 'last_name' | 'avatar' | 'email', string>>;
}

export type ResultSet =
  | 'bandResultsAvg'
  | 'bandResultsTotal'
  | 'userResultsAll'
  | 'userResultsOrg'
  | 'schoolResultsAvg'
  | 'schoolResultsTotal';

/** A band battle as lists show it. The results view keeps what it has fetched on it. Times are unix seconds. */
export interface BandBattle extends BattleFields, Partial<Record<ResultSet, ResultRow[]>> {
  id: number;
  start: number;
  end: number;
  name: string;
  groupResults: ResultRow[];
  status: BattleStatus;
  hideResults: number;
  dailyLimitSetting: number;
  dailyLimitMinutes: number;
  battleType: BattleType;
  ownerUserId: number | null;
  ownerUserSalutation: string | null;
  ownerUserFirstname: string | null;
  ownerUserLastname: string | null;
  ownerUserAvatar: string | null;
  ownerUserEmail: string | null;
  hasPoster: false;
  /** Of a custom event only. */
  styles?: Partial<ViruStyles>;
  safeBannerImgUrl?: string;
}

export interface BandBattlePage<Battle = BandBattle> {
  botbs: Battle[];
  /** How many there are under the filter. */
  length: number;
  /** Counted from 1. */
  page: number;
  futureBattlesCount: number;
}

export const teacherKinds: readonly number[] = [
  BattleType.TEACHERWHOLESCHOOL,
  BattleType.TEACHERMATHS,
  BattleType.TEACHERPASTORAL,
  BattleType.TEACHERYEARGROUP,
];

/** For the list of battles. */
export const asCompetition = (battle: BandBattle): Competition => ({
  id: battle.id,
  name: battle.name,
  settings: { battleType: battle.battleType },
  startTs: battle.start * 1000,
  endTs: battle.end * 1000,
  hideResults: !!battle.hideResults,
  dailyLimitEnabled: !!battle.dailyLimitSetting,
  dailyLimitMinutes: battle.dailyLimitSetting ? battle.dailyLimitMinutes : null,
  ownerUserSalutation: battle.ownerUserSalutation ?? undefined,
  ownerUserLastname: battle.ownerUserLastname ?? undefined,
  results: battle.groupResults.map(({ band_name, user_avg = 0, total, user_count = 0 }, place) => ({
    // The side has its whole name already, and a custom group's is shown as it is.
    customGroupId: place + 1,
    name: band_name,
    userAvg: user_avg,
    total,
    userCount: user_count,
  })),
});

/** What the form reads of a battle. */
export type BattleRecord = Partial<
  Pick<RawBattle, 'id' | 'start_ts' | 'end_ts' | 'battle_type' | 'band1_id' | 'band_ids' | 'yeargroup1' | 'yeargroups'>
>;

/** For the form. */
export const asBattleRecord = (battle: BandBattle): BattleRecord => ({
  ...battle,
  start_ts: battle.start,
  end_ts: battle.end,
  battle_type: battle.battleType,
});
