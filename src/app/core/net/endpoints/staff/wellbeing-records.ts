import type { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';

export type DayPeriod = 'before_school' | 'during_school' | 'after_school' | 'weekend';

export interface DailyPlayMinutes {
  date: string;
  inSchoolMins: number;
  outSchoolMins: number;
}

export interface HourMinutes {
  /** Hour of the day, from 0 to 23. */
  hour: number;
  minutes: number;
}

export interface MonthlyPurchases {
  month: string;
  purchases: number;
}

/**
 * How one pupil has played in the time that the figures cover. The service decides from how many minutes on a day count
 * as heavy, and from what hour as late.
 */
interface PupilUsage {
  userId: number;
  firstName: string;
  lastName: string;
  username: string;
  inSchoolMins: number;
  outSchoolMins: number;
  totalMins: number;
  activeDays: number;
  heavyOutOfSchoolDays: number;
  lateNightGames: number;
  /** Unix seconds; 0 or missing for a pupil who has never played. */
  lastPlayedAt?: number | null;
}

export interface SchoolPupilUsage extends PupilUsage {
  heavyTotalDays: number;
}

export interface ClassPupilUsage extends PupilUsage {
  heavyInSchoolDays: number;
}

export interface UserWellbeingReport {
  timezone: string;
  /** `source` is "org" when the school has set its own hours. */
  schoolHours?: { source?: string };
  flags: {
    heavyInSchoolDays: number;
    heavyOutOfSchoolDays: number;
    lateNightGames: number;
    highDwellRatio: boolean;
    weekendSharePct: number;
  };
  /** Compares the minutes on the site (`spanMins`) with those in games (`playMins`). */
  dwell: {
    sessions: number;
    playMins: number;
    spanMins: number;
    spanToPlayRatio: number | null;
    medianSessionSpanMins: number | null;
  };
  shop: { purchases: number; purchaseDays: number; monthly: MonthlyPurchases[] };
  /** Minutes on a day with play, for the day types "school_day" and "weekend". */
  perDayStats: { dayType: string; median: number; p25: number; p75: number; activeDays: number }[];
  dailyPlay: DailyPlayMinutes[];
  timeOfDay: { period: DayPeriod; minutes: number; pctTime: number }[];
  hourProfile: HourMinutes[];
  gameMix: { gameType: string; label: string; minutes: number; pctTime: number }[];
}

interface WellbeingGroupOption {
  id: number;
  name: string;
  pupilCount: number;
}

interface WellbeingYearOption {
  year: number;
  label: string;
  pupilCount: number;
}

export interface WellbeingGroups {
  orgId: number;
  classes: WellbeingGroupOption[];
  /** The school's other groups, such as houses. */
  bands: WellbeingGroupOption[];
  yearGroups: WellbeingYearOption[];
  /** Number of pupils who aren't in Year 0 to Year 12. */
  unspecifiedYearPupils: number;
}

export interface WellbeingSelection {
  bands?: readonly number[];
  yearGroups?: readonly (number | string)[];
}

interface WellbeingAggregates {
  dailyPlay: DailyPlayMinutes[];
  timeOfDay: { period: DayPeriod; pctTime: number }[];
  hourProfile: HourMinutes[];
  gameMix: { label: string; pctTime: number }[];
  shop: { monthly: MonthlyPurchases[]; pctBought: number };
  dwell: { spanToPlayRatio: number | null };
  perDayStats: { dayType: string; median: number }[];
}

export interface ClassWellbeingBlock {
  /** `ref` is the key of a class or year group, such as "band:12" or "year:101:4". */
  group: { ref: string; name: string; pupilCount: number };
  aggregates: WellbeingAggregates;
  perPupil: ClassPupilUsage[];
}

export interface ClassWellbeingComparison {
  windowDays: number;
  groups: ClassWellbeingBlock[];
}

/** The body of the answer when a group is too large to be compared. */
export interface GroupTooLargeError {
  code: 'GROUP_TOO_LARGE';
  ref: string;
  pupilCount: number;
  maxPupils: number;
}

interface WellbeingScope {
  name: string;
  pupilCount: number;
  /** Number of schools; only for a trust. */
  schoolCount?: number;
}

interface WellbeingDistribution {
  medianMinsPerWeek: number;
  p25MinsPerWeek: number;
  p75MinsPerWeek: number;
  activePupils: number;
}

interface WellbeingFlagCounts {
  heavyUsagePupils: number;
  statisticalOutliers: number;
  statThresholdMinsPerWeek: number;
  /** This and the next figure are only there for a school. */
  lateNightPupils?: number;
  heavyOutOfSchoolPupils?: number;
}

export interface YearGroupUsage {
  yeargroup: number | 'unknown';
  medianMinsPerWeek: number;
  p75MinsPerWeek: number;
}

export interface WeeklyMedianPoint {
  weekStart: string;
  medianMinsPerWeek: number;
}

export interface TrustSchoolRow {
  orgId: number;
  name: string;
  pupils: number;
  medianMinsPerWeek: number;
  heavyUsagePupils: number;
}

export interface OrgWellbeingSummary {
  kind: 'school' | 'trust';
  windowDays: number;
  scope: WellbeingScope;
  distribution: WellbeingDistribution;
  flags: WellbeingFlagCounts;
  studioSharePct: number;
  byYearGroup: YearGroupUsage[];
  trend: WeeklyMedianPoint[];
  /** Whether `perPupil` is there. It is missing for a school that is too large. */
  detailAvailable?: boolean;
  perPupil?: SchoolPupilUsage[];
  /** The trust's schools; only for a trust. */
  schools?: TrustSchoolRow[];
}

export interface OrgWellbeingControls {
  /** While it is active, pupils may only sign in between the times `from` and `to`. */
  curfew: { active: boolean; from: string; to: string };
  playCap: { active: boolean; minutes: number; outOfHoursOnly: boolean };
  timezone?: { name: string; isDefault: boolean };
  privacy?: { leaderboardNames: NameDisplayFormat; isDefault: boolean };
}
