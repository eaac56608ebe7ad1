import type { GameCode } from '#app/core/config/game-mode-names';
import type {
  DailyPlayMinutes,
  DayPeriod,
  HourMinutes,
  MonthlyPurchases,
  SchoolPupilUsage,
  UserWellbeingReport,
} from '#app/core/net/endpoints/staff/wellbeing-records';
import type { User } from '#local/world/records';
import { groupBy, type Play, type SchoolClock, sumOf } from '#local/play/wellbeing/school-clock';

/** With more minutes than these in a day, play counts as heavy: within school hours or outside them, and altogether. */
const heavySide = 30;
const heavyTotal = 60;
/** Seconds between two games after which a new sitting begins. */
const sessionBreak = 3600;
/** From this ratio of time on the site to time in games, a pupil spends much time around the games. */
const highRatio = 3;

export const gameLabels: Readonly<Record<GameCode, string>> = {
  g: 'Garage',
  s: 'Studio',
  b: 'Gig',
  c: 'Soundcheck',
  f: 'Festival',
  a: 'Arena',
  d: 'VorlSlam',
  j: 'Jamming (×÷)',
  k: 'Jamming (×)',
  l: 'Jamming (÷)',
};

const periods: readonly DayPeriod[] = ['before_school', 'during_school', 'after_school', 'weekend'];

export const tenth = (value: number): number => Math.round(value * 10) / 10;
export const percentOf = (part: number, whole: number): number => (whole ? Math.round((part / whole) * 100) : 0);
const minutesIn = (plays: readonly Play[]): number => sumOf(plays, ({ minutes }) => minutes);
const inSchool = ({ period }: Play): boolean => period === 'during_school';

/**
 * The value below which this share of all values lies; 0 when there are none.
 * @param share 0.5 gives the median
 */
export function quantile(values: readonly number[], share: number): number {
  const sorted = [...values].sort((one, other) => one - other);
  const place = (sorted.length - 1) * share;
  const [below = 0, above = below] = [sorted[Math.floor(place)], sorted[Math.ceil(place)]];
  return below + (above - below) * (place % 1);
}

/** A pupil with the games of the window. */
export interface Player {
  readonly user: User;
  readonly plays: readonly Play[];
}

interface DayUsage {
  inside: number;
  outside: number;
  /** Minutes spent in games, also where an event lets fewer of them count. */
  rawInside: number;
  rawOutside: number;
  atWeekend: boolean;
}

function daysOf(plays: readonly Play[]): Map<string, DayUsage> {
  return new Map(
    [...groupBy(plays, ({ date }) => date)].map(([date, ofDay]) => {
      const [inside, outside] = [ofDay.filter(inSchool), ofDay.filter((play) => !inSchool(play))];
      const raw = (part: readonly Play[]) => sumOf(part, ({ seconds }) => seconds) / 60;
      return [
        date,
        {
          inside: minutesIn(inside),
          outside: minutesIn(outside),
          rawInside: raw(inside),
          rawOutside: raw(outside),
          atWeekend: ofDay[0]!.period === 'weekend',
        },
      ];
    }),
  );
}

/** Between 21:00 and 06:00. */
const lateNight = ({ hour }: Play): boolean => hour >= 21 || hour < 6;

export function usageOf({ user, plays }: Player): SchoolPupilUsage & { heavyInSchoolDays: number } {
  const days = [...daysOf(plays).values()];
  const [inside, outside] = [sumOf(days, (of) => of.inside), sumOf(days, (of) => of.outside)];
  return {
    userId: user.id,
    firstName: user.firstName,
    lastName: user.lastName,
    username: user.username,
    inSchoolMins: tenth(inside),
    outSchoolMins: tenth(outside),
    totalMins: tenth(inside + outside),
    activeDays: days.length,
    heavyInSchoolDays: days.filter(({ rawInside }) => rawInside > heavySide).length,
    heavyOutOfSchoolDays: days.filter(({ rawOutside }) => rawOutside > heavySide).length,
    heavyTotalDays: days.filter((of) => of.rawInside + of.rawOutside > heavyTotal).length,
    lateNightGames: plays.filter(lateNight).length,
    lastPlayedAt: user.games.at(-1)?.start ?? null,
  };
}

/** The figures for one pupil or for a whole group. */
export function aggregates(players: readonly Player[], clock: SchoolClock) {
  const plays = players.flatMap((player) => player.plays);
  const total = minutesIn(plays);
  const shareOf = (part: readonly Play[]) => {
    const minutes = minutesIn(part);
    return { minutes: tenth(minutes), pctTime: percentOf(minutes, total) };
  };
  const byHour = groupBy(plays, ({ hour }) => hour);
  const hourProfile: HourMinutes[] = [...byHour]
    .map(([hour, part]) => ({ hour, minutes: tenth(minutesIn(part)) }))
    .sort((one, other) => one.hour - other.hour);
  return {
    dailyPlay: dailyPlay(plays, clock),
    timeOfDay: periods.map((period) => ({ period, ...shareOf(plays.filter((play) => play.period === period)) })),
    hourProfile,
    gameMix: [...groupBy(plays, ({ code }) => code)]
      .map(([gameType, part]) => ({ gameType, label: gameLabels[gameType], ...shareOf(part) }))
      .sort((one, other) => other.minutes - one.minutes),
    shop: shopping(players, clock),
    dwell: dwell(players),
    perDayStats: perDayStats(players),
  };
}

/** How much was played on every day, also on those without play. The list is empty where nobody played at all. */
function dailyPlay(plays: readonly Play[], clock: SchoolClock): DailyPlayMinutes[] {
  if (!plays.length) return [];
  const days = daysOf(plays);
  return clock.dates.map((date) => {
    const { inside = 0, outside = 0 } = days.get(date) ?? {};
    return { date, inSchoolMins: tenth(inside), outSchoolMins: tenth(outside) };
  });
}

function shopping(players: readonly Player[], clock: SchoolClock) {
  const bought = players.map(({ user }) => user.items.filter(({ ts }) => ts >= clock.since));
  const dates = bought.flat().map(({ ts }) => new Date(ts * 1000).toISOString().slice(0, 10));
  const monthly: MonthlyPurchases[] = [...groupBy(dates.sort(), (date) => date.slice(0, 7))].map(([month, list]) => ({
    month,
    purchases: list.length,
  }));
  return {
    purchases: dates.length,
    purchaseDays: new Set(dates).size,
    monthly,
    pctBought: percentOf(bought.filter(({ length }) => length).length, players.length),
  };
}

/** How long pupils were on the site. The time between two games of a sitting counts as well. */
function dwell(players: readonly Player[]): UserWellbeingReport['dwell'] {
  const spans = players.flatMap(({ plays }) => {
    const ofPlayer: { from: number; to: number }[] = [];
    for (const { start, seconds } of plays) {
      const last = ofPlayer.at(-1);
      if (last && start - last.to <= sessionBreak) last.to = Math.max(last.to, start + seconds);
      else ofPlayer.push({ from: start, to: start + seconds });
    }
    return ofPlayer.map(({ from, to }) => (to - from) / 60);
  });
  const playMins = sumOf(players, ({ plays }) => sumOf(plays, ({ seconds }) => seconds) / 60);
  const spanMins = sumOf(spans, (span) => span);
  return {
    sessions: spans.length,
    playMins: Math.round(playMins),
    spanMins: Math.round(spanMins),
    spanToPlayRatio: playMins ? tenth(spanMins / playMins) : null,
    medianSessionSpanMins: spans.length ? tenth(quantile(spans, 0.5)) : null,
  };
}

/** Minutes for each day, counting only days on which somebody played. */
function perDayStats(players: readonly Player[]): UserWellbeingReport['perDayStats'] {
  const days = players.flatMap(({ plays }) => [...daysOf(plays).values()]);
  return ['school_day', 'weekend'].flatMap((dayType) => {
    const minutes = days
      .filter(({ atWeekend }) => atWeekend === (dayType === 'weekend'))
      .map(({ inside, outside }) => inside + outside);
    const at = (share: number) => tenth(quantile(minutes, share));
    return minutes.length
      ? [{ dayType, median: at(0.5), p25: at(0.25), p75: at(0.75), activeDays: minutes.length }]
      : [];
  });
}

export function reportOn(player: Player, clock: SchoolClock, timezone: string): UserWellbeingReport {
  const { heavyInSchoolDays, heavyOutOfSchoolDays, lateNightGames } = usageOf(player);
  const { shop, ...figures } = aggregates([player], clock);
  const { pctBought: _share, ...purchases } = shop;
  const weekend = figures.timeOfDay.find(({ period }) => period === 'weekend');
  return {
    ...figures,
    timezone,
    schoolHours: { source: clock.hasOwnHours ? 'org' : 'default' },
    flags: {
      heavyInSchoolDays,
      heavyOutOfSchoolDays,
      lateNightGames,
      highDwellRatio: (figures.dwell.spanToPlayRatio ?? 0) >= highRatio,
      weekendSharePct: weekend?.pctTime ?? 0,
    },
    shop: purchases,
  };
}
