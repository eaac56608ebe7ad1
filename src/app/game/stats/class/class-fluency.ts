import { serverClock } from '#app/core/state/server-clock';
import type { HeatmapHistoryRow, PupilStatsRow } from './class-stats.api';
import { getSpeedStandard, type TableBreakdown } from '#app/game/stats/facts/table-breakdown';

type FlatMap = Record<string, number> | number[];

/** A pupil's row with what the class history adds to it. */
export interface FluencyDetails extends PupilStatsRow {
  yearGroup: number;
  /** True for a pupil without any heat map. */
  noData: boolean;
  firstQch: FlatMap;
  /** Unix seconds. */
  firstQchTs: number | null;
  mostRecentQch: FlatMap;
  mostRecentQchTs: number;
}

/** One pupil on one day of a class's history. */
export interface StudentFluency {
  details: FluencyDetails;
  /** The pupil's heat map of that day. Where there is none, it is the next later one. */
  qch: FlatMap;
  breakdown: TableBreakdown;
  yearGroup: number;
  heatmaps: HeatmapHistoryRow[];
}

export interface ClassDayEntry {
  /** Mean of the seconds for a question. */
  speed: number;
  speedStr: string;
  color: string;
  /** Share of the counted pupils who met their standard, 0 to 1. */
  yearStandardMet: number;
  /** The standards by which the pupils are measured, one for each year group. */
  years: { yearGroup: number; speed: number }[];
}

/** The figures of a day for each of the tables 2 to 12, and under "all" for all of them. */
export type ClassDayBreakdown = Record<string, ClassDayEntry>;

export interface FluencyDay {
  /** Unix seconds. */
  ts: number;
  date: string;
  qchFull: StudentFluency[];
  breakdown: ClassDayBreakdown;
}

const yearSeconds = 365 * 86_400;
/** The year group for a class in which no pupil has one. */
const usualYear = 6;
const measuredKeys = [...Array.from({ length: 11 }, (_, i) => String(i + 2)), 'all'];

/** When the present school year began, in Unix seconds. It begins at midnight on the device's clock. */
export function getSchoolYearStart(month: number, day: number, now = new Date(serverClock.now())): number {
  const year = now.getMonth() + 1 >= month ? now.getFullYear() : now.getFullYear() - 1;
  return new Date(year, month - 1, day).getTime() / 1000;
}

/** How many school years ago a moment was; 0 for the present one. */
export const getYearGroupOffsetOfTimestamp = (ts: number, schoolYearStart: number): number =>
  ts >= schoolYearStart ? 0 : Math.ceil((schoolYearStart - ts) / yearSeconds);

export const adjustYeargroup = (yearGroup: number, offset: number): number => Math.max(0, yearGroup - offset);

/** The year group of each pupil. A pupil without one, or in year 0, gets the one that most of the class are in. */
export function yearGroupsOf(pupils: readonly PupilStatsRow[]): number[] {
  const own = pupils.map(({ user_yeargroup: text }) => {
    const digits = text?.replace(/\D/g, '');
    const year = digits ? Number(digits) : 0;
    return year <= 13 ? year : 0;
  });
  const counts = new Map<number, number>();
  for (const year of own) if (year) counts.set(year, (counts.get(year) ?? 0) + 1);
  const [most] = [...counts].toSorted((a, b) => b[1] - a[1] || a[0] - b[0]);
  return own.map((year) => year || (most?.[0] ?? usualYear));
}

export function classDayBreakdown(
  entries: readonly Pick<StudentFluency, 'breakdown' | 'yearGroup'>[],
  words: { speedText(seconds: number): string; colorOfSpeed(seconds: number): string },
): ClassDayBreakdown {
  return Object.fromEntries(
    measuredKeys.map((key) => {
      const counted = entries.filter(({ breakdown }) => breakdown[key]?.speed);
      const share = (sum: number) => (counted.length ? sum / counted.length : 0);
      const speed = share(counted.reduce((sum, { breakdown }) => sum + breakdown[key].speed, 0));
      const years = [...new Set(counted.map(({ yearGroup }) => yearGroup))];
      return [
        key,
        {
          speed,
          speedStr: words.speedText(speed),
          color: words.colorOfSpeed(speed),
          yearStandardMet: share(counted.filter(({ breakdown }) => breakdown[key].yearStandardMet).length),
          years: years.map((yearGroup) => ({
            yearGroup,
            speed: getSpeedStandard(yearGroup, key === 'all' ? key : Number(key)),
          })),
        },
      ];
    }),
  );
}
