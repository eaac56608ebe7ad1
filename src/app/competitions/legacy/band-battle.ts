import type { BattleType, Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruStyles } from '#app/core/net/endpoints/tournament/viru-records';

/** The legacy API sends many numbers as texts. */
export type Numeric = number | string;
export type BattleStatus = 'past' | 'present' | 'future';

/** The fields of a row that tell which side of the battle it stands for. */
export interface SideFields {
  battle_type?: Numeric;
  band_id?: Numeric | null;
  band_name?: string | null;
  gender?: string | null;
  /** The year's number, or a name that begins with "Year". */
  yeargroup?: Numeric | null;
  role_id?: Numeric | null;
}

/**
 * The result of a group, a player or a school. `BattlesApi` cleans the rows: `band_name` is then the side's name as it
 * is shown.
 */
export interface ResultRow extends SideFields {
  type?: 'band' | 'user' | 'school';
  id?: Numeric;
  total: number;
  user_avg?: number;
  user_count?: number;
  winner?: boolean;
  user_id?: number;
  /** Nothing reads this yet. */
  bandbattle_id?: number;
  first_name?: string;
  last_name?: string;
  /** Set on the row of the signed-in user. */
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
  /**
   * If it isn't 0, scores count only between two times of day. These are "HH:mm" or "HH:mm:ss" in the school's time
   * zone.
   */
  restrictedTimes?: Numeric;
  restricted_start_time?: string;
  restricted_end_time?: string;
  /** Set while the battle is closed for the day, so that scores don't count. */
  restrictedActive?: boolean;
  startTime?: string;
  endTime?: string;
  results?: { home?: Score[]; away?: Score[] };
  userResults?: unknown;
  userResult?: unknown;
}

/** A band battle as the service sends it; `BattlesApi.processBotbs` completes it. Times are in unix seconds. */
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

/** A band battle as lists and the results view show it. Times are in unix seconds. */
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
  /** Of the owner's fields, only the salutation and the last name are read. */
  ownerUserId: number | null;
  ownerUserSalutation: string | null;
  ownerUserFirstname: string | null;
  ownerUserLastname: string | null;
  ownerUserAvatar: string | null;
  ownerUserEmail: string | null;
  /** Nothing reads this yet. */
  hasPoster: false;
  /** The colours of an event that has its own, and its banner. No band battle has these two yet. */
  styles?: Partial<ViruStyles>;
  safeBannerImgUrl?: string;
}

export interface BandBattlePage<Battle = BandBattle> {
  botbs: Battle[];
  /** The number of battles on all pages together. */
  length: number;
  /** Counted from 1. */
  page: number;
  futureBattlesCount: number;
}

/** Turns a band battle into the record that the list of battles shows. */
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
    // With an id of a custom group the list shows the name as it is. `band_name` is already complete.
    customGroupId: place + 1,
    name: band_name,
    userAvg: user_avg,
    total,
    userCount: user_count,
  })),
});

/** The fields of a battle that its form reads. */
export type BattleRecord = Partial<
  Pick<RawBattle, 'id' | 'start_ts' | 'end_ts' | 'battle_type' | 'band1_id' | 'band_ids' | 'yeargroup1' | 'yeargroups'>
>;

/** Turns a listed battle back into what its form reads. */
export const asBattleRecord = (battle: BandBattle): BattleRecord => ({
  ...battle,
  start_ts: battle.start,
  end_ts: battle.end,
  battle_type: battle.battleType,
});
