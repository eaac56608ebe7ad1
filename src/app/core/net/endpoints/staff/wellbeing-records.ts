import type { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';

export type DayPeriod = 'before_school' | 'during_school' | 'after_school' | 'weekend';

export interface DailyPlayMinutes {
  date: string;
  inSchoolMins: number;
  outSchoolMins: number;
}

export interface HourMinutes {
  /** 0 to 23. */
  hour: number;
  minutes: number;
}

export interface MonthlyPurchases {
  month: string;
  purchases: number;
}

/** One pupil's play over the window. */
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
  /** Unix seconds; 0 or none for who never played. */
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
  /** "org" when the school has set its hours. */
  schoolHours?: { source?: string };
  flags: {
    heavyInSchoolDays: number;
    heavyOutOfSchoolDays: number;
    lateNightGames: number;
    highDwellRatio: boolean;
    weekendSharePct: number;
  };
  /** Time on the site (span) against time in games. */
  dwell: {
    sessions: number;
    playMins: number;
    spanMins: number;
    spanToPlayRatio: number | null;
    medianSessionSpanMins: number | null;
  };
  shop: { purchases: number; purchaseDays: number; monthly: MonthlyPurchases[] };
  /** Minutes of an active day, for "school_day" and "weekend". */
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
  /** Pupils outside Year 0 to Year 12. */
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
  group: { ref: string; name: string; pupilCount: number };
  aggregates: WellbeingAggregates;
  perPupil: ClassPupilUsage[];
}

export interface ClassWellbeingComparison {
  windowDays: number;
  groups: ClassWellbeingBlock[];
}

/** The body of a refused comparison. */
export interface GroupTooLargeError {
  code: 'GROUP_TOO_LARGE';
  ref: string;
  pupilCount: number;
  maxPupils: number;
}

interface WellbeingScope {
  name: string;
  pupilCount: number;
  /** Only for a trust. */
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
  /** These two only for a school. */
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
  /** Whether `perPupil` is there; false for a school that is too large. */
  detailAvailable?: boolean;
  perPupil?: SchoolPupilUsage[];
  /** Only for a trust. */
  schools?: TrustSchoolRow[];
}

export interface OrgWellbeingControls {
  /** Pupils may sign in between `from` and `to`. */
  curfew: { active: boolean; from: string; to: string };
  playCap: { active: boolean; minutes: number; outOfHoursOnly: boolean };
  timezone?: { name: string; isDefault: boolean };
  privacy?: { leaderboardNames: NameDisplayFormat; isDefault: boolean };
}
