export const CompetitionType = { Battle: 'battle' } as const;
export type CompetitionType = (typeof CompetitionType)[keyof typeof CompetitionType];

/** Filter of a list. Pupils ask for `Custom` together with a range of time. */
export const CompetitionStatus = { Active: 1, Upcoming: 2, Past: 3, Custom: 4 } as const;
export type CompetitionStatus = (typeof CompetitionStatus)[keyof typeof CompetitionStatus];

export const RecurringPeriod = { Day: 1, Week: 2, Month: 3 } as const;
export type RecurringPeriod = (typeof RecurringPeriod)[keyof typeof RecurringPeriod];

/** Which sides compete: classes, year groups, boys against girls, teachers against pupils, groups made by hand. */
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

/** One side of a battle, named by one of the first four fields. */
export interface CompetitionGroup {
  bandId?: number | null;
  /** The year group's stored name. */
  yeargroup?: string | null;
  /** 2 for teachers, 3 for pupils. */
  roleId?: number | null;
  customGroupId?: number | null;
  name?: string | null;
  customGroupName?: string | null;
  gender?: 'm' | 'f' | null;
  [further: string]: unknown;
}

export interface CompetitionSettings {
  iconName?: string;
  battleType?: BattleType;
  [further: string]: unknown;
}

/** A battle, or one occurrence of a recurring one. Times are in milliseconds. */
export interface Competition {
  id: number;
  name: string;
  settings: CompetitionSettings;
  startTs: number;
  endTs: number;
  /** The battle counts only between two times of day. */
  restrictedTimes?: boolean | number;
  restrictedStartTs?: number | null;
  restrictedEndTs?: number | null;
  dailyLimitEnabled?: boolean;
  dailyLimitMinutes?: number | null;
  /** For the pupil who asks. */
  secondsPlayedToday?: number;
  score?: number;
  hideResults?: boolean;
  /** Never sent: a page asks the list to show the battle open. */
  openResults?: boolean;
  recurringPeriod?: RecurringPeriod | null;
  recurringUntilTs?: number | null;
  /** The recurring battle that this occurrence belongs to, and the start of its first one. */
  recurringParentId?: number | null;
  parentStartTs?: number | null;
  groups?: CompetitionGroup[];
  results?: CompetitionGroupScore[];
  ownerUserSalutation?: string;
  ownerUserLastname?: string;
  [further: string]: unknown;
}

/** What the builder sends to create, change or delete battles. */
export type CompetitionPayload = Partial<Competition>;

export interface CompetitionSearchFilter {
  status: CompetitionStatus;
  battleType?: BattleType | null;
  /** Teachers: the page that holds this battle. */
  autoScrollBattleId?: number | null;
  /** Pupils: milliseconds. */
  startTs?: number | null;
  endTs?: number | null;
}

export interface CompetitionSearchResult {
  data: Competition[];
  total: number;
  /** Counted from 0. */
  page: number;
}

export interface CustomGroup {
  id: number;
  name: string;
  users?: CustomGroupMember[];
  /** A running battle uses the group. */
  hasActiveCompetition?: boolean;
}

export interface CustomGroupMember {
  id: number;
  firstName: string;
  lastName: string;
  bandId: number | null;
  yeargroup: string | null;
  roleId: number;
  /** "m" and "f"; anything else: not recorded. */
  gender?: string | null;
  [further: string]: unknown;
}

/** How many belong to a class, a year group or a custom group. */
export interface CompetitionGroupCount {
  bandId?: number;
  yeargroup?: string;
  customGroupId?: number;
  userCount: number;
  /** Separated by commas. */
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
  /** What the teacher has chosen. */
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
  /** The side that the player scores for. */
  groupId?: number | string;
  customGroupId?: number | null;
  customGroupName?: string | null;
  gender?: 'm' | 'f' | null;
  /** Hidden from other pupils. */
  anonymise?: boolean;
  /** Correct answers. */
  total: number;
  award?: unknown;
  [further: string]: unknown;
}

export interface CompetitionGroupScore extends CompetitionGroup {
  /** Correct answers for each player. */
  userAvg: number;
  total: number;
  userCount: number;
  award?: unknown;
}

export interface ScorePage<T> {
  results: T[];
  [further: string]: unknown;
}

export interface CompetitionStats {
  userCount: number;
  total: number;
  maxScore: number;
  userAvg: number;
}
