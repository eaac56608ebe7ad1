/*
 * Turns the games of a school's or a trust's pupils into one summary for staff. For each school a
 * SchoolClock picks and times the games and usageOf adds them up for each pupil; the results are
 * then merged into medians, flags, year groups and a weekly trend. Two lists run through it: all
 * pupils, for the heavy and late-night flags, and those with a game in the window, for the
 * medians. A trust gets figures by school in place of those of single pupils.
 */
import type {
  OrgWellbeingSummary,
  WeeklyMedianPoint,
  YearGroupUsage,
} from '#app/core/net/endpoints/staff/wellbeing-records';
import { OrgKind, RoleId } from '#app/core/state/codes';
import { type Org } from '#local/world/records';
import { type World } from '#local/world/world';
import { groupBy, SchoolClock, sumOf } from '#local/play/wellbeing/school-clock';
import { percentOf, type Player, quantile, tenth, usageOf } from '#local/play/wellbeing/usage';

/** Only schools with up to so many pupils get figures of single pupils. */
const largestSchool = 200;

/**
 * "Year 4" gives 4 and "Year 0" gives 0. Text of another form becomes NaN, which fails the
 * comparison, so it ends as null just like "Year 13".
 */
export const yearOf = ({ yeargroup }: { yeargroup: string }): number | null => {
  const year = Number(/^Year (\d+)$/.exec(yeargroup)?.[1] ?? NaN);
  return year <= 12 ? year : null;
};

export const pupilsOf = (world: World, orgId: number) =>
  world.usersOf(orgId).filter(({ role }) => role === RoleId.Student);

/** How much the pupils of a school play, or those of all schools of a trust. */
export function orgSummary(world: World, org: Org, windowDays: number): OrgWellbeingSummary {
  const isTrust = org.type === OrgKind.Trust;
  const schools = isTrust ? [...world.orgs.values()].filter(({ trustId }) => trustId === org.id) : [org];
  // Scales to seven days: 90 minutes in a window of 30 days are 21 a week.
  const perWeek = (minutes: number) => (minutes * 7) / windowDays;
  // Pupils who didn't play at all are counted, but they are left out of the medians.
  const bySchool = schools.map((school) => {
    // Each school needs its own clock, since opening hours and time zone belong to the school and
    // not to the trust.
    const clock = new SchoolClock(world, school, windowDays);
    const pupils = pupilsOf(world, school.id).map((user) => ({ user, plays: clock.playsOf(user) }));
    const players = pupils.filter(({ plays }) => plays.length);
    const minutes = players.map((player) => perWeek(usageOf(player).totalMins));
    return { school, players, minutes, usage: pupils.map((player) => usageOf(player)) };
  });
  // Players and minutes are flattened in the same order, so they match by place; byYearGroup
  // depends on that.
  const players = bySchool.flatMap((school) => school.players);
  const usage = bySchool.flatMap((school) => school.usage);
  const minutes = bySchool.flatMap((school) => school.minutes);

  // Without any players all three are 0. With p25 at 20 and p75 at 60 the threshold below is 60 +
  // 1.5 * 40 = 120, and only a value above it is an outlier.
  const [p25, median, p75] = [0.25, 0.5, 0.75].map((share) => quantile(minutes, share)) as [number, number, number];
  // The usual limit for outliers: one and a half times the middle range above the upper quarter.
  const threshold = Math.round(p75 + 1.5 * (p75 - p25));
  const plays = players.flatMap((player) => player.plays);
  const studio = plays.filter(({ code }) => code === 's');
  // Pupils who didn't play count here too, and a school with exactly 200 still gets the details.
  const detailAvailable = usage.length <= largestSchool;
  return {
    kind: isTrust ? 'trust' : 'school',
    windowDays,
    scope: { name: org.name, pupilCount: usage.length, ...(isTrust && { schoolCount: schools.length }) },
    distribution: {
      medianMinsPerWeek: tenth(median),
      p25MinsPerWeek: tenth(p25),
      p75MinsPerWeek: tenth(p75),
      activePupils: players.length,
    },
    flags: {
      heavyUsagePupils: usage.filter(({ heavyTotalDays }) => heavyTotalDays).length,
      statisticalOutliers: minutes.filter((value) => value > threshold).length,
      statThresholdMinsPerWeek: threshold,
      ...(!isTrust && {
        lateNightPupils: usage.filter(({ lateNightGames }) => lateNightGames).length,
        heavyOutOfSchoolPupils: usage.filter(({ heavyOutOfSchoolDays }) => heavyOutOfSchoolDays).length,
      }),
    },
    studioSharePct: percentOf(
      sumOf(studio, (play) => play.minutes),
      sumOf(plays, (play) => play.minutes),
    ),
    byYearGroup: byYearGroup(players, minutes),
    trend: trend(world, players, windowDays),
    ...(isTrust
      ? {
          schools: bySchool.map(({ school, ...of }) => ({
            orgId: school.id,
            name: school.name,
            pupils: of.usage.length,
            medianMinsPerWeek: tenth(quantile(of.minutes, 0.5)),
            heavyUsagePupils: of.usage.filter(({ heavyTotalDays }) => heavyTotalDays).length,
          })),
        }
      : { detailAvailable, ...(detailAvailable && { perPupil: usage }) }),
  };
}

/** Figures of each year group. Pupils outside Year 0 to Year 12 come last. */
function byYearGroup(players: readonly Player[], minutes: readonly number[]): YearGroupUsage[] {
  const years = groupBy(
    players.map(({ user }, place) => ({ year: yearOf(user), minutes: minutes[place]! })),
    ({ year }) => year,
  );
  // The ?? keeps Year 0 at the front, where || would treat it like null and send it to the end.
  return [...years]
    .sort(([one], [other]) => (one ?? Infinity) - (other ?? Infinity))
    .map(([year, list]) => {
      const values = list.map((entry) => entry.minutes);
      return {
        yeargroup: year ?? 'unknown',
        medianMinsPerWeek: tenth(quantile(values, 0.5)),
        p75MinsPerWeek: tenth(quantile(values, 0.75)),
      };
    });
}

/** The medians of each whole week, under the week's first day. */
function trend(world: World, players: readonly Player[], windowDays: number): WeeklyMedianPoint[] {
  const week = 7 * 86_400;
  // Days beyond whole weeks are left out at the old end: 30 days give 4 weeks, and fewer than 7
  // give an empty list.
  const weeks = Math.floor(windowDays / 7);
  return Array.from({ length: weeks }, (_, place) => {
    const start = world.seconds() - (weeks - place) * week;
    // A player without games in this week counts as 0, so the median is 0 once more than half of
    // them paused.
    const minutes = players.map(({ plays }) =>
      sumOf(
        plays.filter((play) => play.start >= start && play.start < start + week),
        (play) => play.minutes,
      ),
    );
    const weekStart = new Date(start * 1000).toLocaleDateString('en-GB', { day: 'numeric', month: 'short' });
    return { weekStart, medianMinsPerWeek: tenth(quantile(minutes, 0.5)) };
  });
}
