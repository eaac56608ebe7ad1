export const CompetitionType = { Battle: 'battle' } as const;
export type CompetitionType = (typeof CompetitionType)[keyof typeof CompetitionType];

/** Which battles a list shows. Pupils ask for `Custom` together with a range of time. */
export const CompetitionStatus = { Active: 1, Upcoming: 2, Past: 3, Custom: 4 } as const;
export type CompetitionStatus = (typeof CompetitionStatus)[keyof typeof CompetitionStatus];

export const RecurringPeriod = { Day: 1, Week: 2, Month: 3 } as const;
export type RecurringPeriod = (typeof RecurringPeriod)[keyof typeof RecurringPeriod];

/**
 * What the sides of a battle are: classes, year groups, boys and girls, teachers and pupils, or groups made by hand.
 */
export const BattleType = {
  MATHS: 0,
  PASTORAL: 1,
  YEARGROUP: 2,
  GENDERMATHS: 3,
  GENDERPASTORAL: 4,
  GENDERYEARGROUP: 5,
  GENDERWHOLESCHOOL: 6,
  TEACHERWHOLESCHOOL: 7,
  TEACHERMATHS: 8,
  TEACHERPASTORAL: 9,
  TEACHERYEARGROUP: 10,
  CUSTOM: 11,
} as const;
export type BattleType = (typeof BattleType)[keyof typeof BattleType];

/** One side of a battle. `bandId`, `yeargroup`, `roleId` or `customGroupId` says who is in it. */
export interface CompetitionGroup {
  bandId?: number | null;
  /** The year group's stored name. */
  yeargroup?: string | null;
  /** `RoleId.Teacher` or `RoleId.Student`. */
  roleId?: number | null;
  customGroupId?: number | null;
  name?: string | null;
  customGroupName?: string | null;
  gender?: 'm' | 'f' | null;
}

export interface CompetitionSettings {
  iconName?: string;
  battleType?: BattleType;
}

/** A battle, or one occurrence of a recurring battle. Times are in milliseconds. */
export interface Competition {
  id: number;
  type?: CompetitionType;
  /** The school. */
  organisation_id?: number;
  name: string;
  settings: CompetitionSettings;
  startTs: number;
  endTs: number;
  /** Whether only games count that are played between two times of day. */
  restrictedTimes?: boolean | number;
  restrictedStartTs?: number | null;
  restrictedEndTs?: number | null;
  /** The builder keeps this in step with the minutes, which are null while there is no limit. */
  dailyLimitEnabled?: boolean;
  dailyLimitMinutes?: number | null;
  /** Seconds that the signed-in pupil has played today. */
  secondsPlayedToday?: number;
  score?: number;
  hideResults?: boolean;
  /** Set by a page that wants the list to show this battle open; it is never sent. */
  openResults?: boolean;
  recurringPeriod?: RecurringPeriod | null;
  recurringUntilTs?: number | null;
  /**
   * Id of the recurring battle that this occurrence belongs to; `parentStartTs` is the start of its first occurrence.
   */
  recurringParentId?: number | null;
  parentStartTs?: number | null;
  groups?: CompetitionGroup[];
  results?: CompetitionGroupScore[];
  ownerUserSalutation?: string;
  ownerUserLastname?: string;
}

/** What the builder sends to create, change or delete battles. */
export type CompetitionPayload = Partial<Competition>;

export interface CompetitionSearchFilter {
  status: CompetitionStatus;
  battleType?: BattleType | null;
  /** Lets teachers get the page of the list that holds this battle. */
  autoScrollBattleId?: number | null;
  /** Start in milliseconds of the range that pupils ask for. */
  startTs?: number | null;
  endTs?: number | null;
}

export interface CompetitionSearchResult {
  data: Competition[];
  total: number;
  /** Number of the page, counted from 0. */
  page: number;
}

export interface CustomGroup {
  id: number;
  name: string;
  users?: CustomGroupMember[];
  /** Whether a running battle uses the group. */
  hasActiveCompetition?: boolean;
}

export interface CustomGroupMember {
  id: number;
  firstName: string;
  lastName: string;
  bandId: number | null;
  yeargroup: string | null;
  roleId: number;
  /** "m" or "f"; anything else means that it isn't recorded. */
  gender?: string | null;
}

/** How many people belong to a class, a year group or a custom group. */
export interface CompetitionGroupCount {
  bandId?: number;
  yeargroup?: string;
  customGroupId?: number;
  userCount: number;
  /** The members' names, separated by commas. */
  userNames?: string;
}

/** A member of the school without a recorded gender. */
export interface UngenderedUser {
  id: number;
  firstName: string;
  lastName: string;
  bandId: number | null;
  /** The year group's number. */
  yeargroup: number | null | undefined;
  /** The gender that the teacher has chosen. */
  gender?: string | null;
}

export interface CompetitionUserScore {
  userId: number;
  firstName?: string;
  lastName?: string;
  vorlname?: string;
  avatar?: string;
  salutation?: string | null;
  roleId: number;
  yeargroup?: string | null;
  bandId?: number | null;
  groupName?: string;
  /** Id of the side that the player scores for. */
  groupId?: number | string;
  customGroupId?: number | null;
  customGroupName?: string | null;
  gender?: 'm' | 'f' | null;
  /** Whether the player's name is hidden from other pupils. */
  anonymise?: boolean;
  /** Correct answers. */
  total: number;
  award?: unknown;
}

export interface CompetitionGroupScore extends CompetitionGroup {
  /** Average of correct answers for each player. */
  userAvg: number;
  total: number;
  userCount: number;
  award?: unknown;
}

export interface ScorePage<T> {
  results: T[];
}

export interface CompetitionStats {
  userCount: number;
  total: number;
  maxScore: number;
  userAvg: number;
}
