/*
 * Answers the calls about a class's play: effort, studio speeds, heatmaps and headlines, plus a
 * few for a single pupil or for the caller. A class call finds its users through pupils, cuts
 * their games down to a stretch of time, and leaves the arithmetic to effort, dayStats or the
 * heatmap helpers. Times are in seconds, and a calendar date becomes a moment through startOf,
 * which follows the organisation's time zone. Two kinds of range are in use: inPeriod and headline
 * leave out the end of the range, while calls with startTS and endTS include both ends.
 */
import { type Call, type Calls } from '#local/http/calls';
import { dayStart } from '#local/world/clock';
import { dayStats, effort } from '#local/play/day-stats';
import { heatmapHistory, meanHeat } from '#local/play/heatmaps';
import { firstStudioGames, gamesOf, heatNow, lastStudioGames, studioSpeed } from '#local/play/games';
import type { Org, PlayedGame, User } from '#local/world/records';
import { classmateRecord } from '#local/world/summary';

type OfBand = Call<{ bandId: number }>;
/**
 * Calls that go through inPeriod read timePeriod as the days after fromDate, so 0 is that single
 * day. The call headlineStatements reads it as the length of a window that ends with fromDate, and
 * headlines uses 30 whatever is sent.
 */
type OfPeriod = Call<{ bandId: number; fromDate: string; timePeriod: number | null }>;

const day = 86_400;

const pupils = ({ world, bandOf, body }: OfBand): User[] => world.pupilsOf(bandOf(body.bandId));

/**
 * Midday keeps the moment on the named date in western zones: 12:00 UTC is still the morning of
 * that date in New York, where 00:00 UTC would be the evening before. Date.parse gives
 * milliseconds, hence the division.
 */
const startOf = (date: string, { timezone }: Org) => dayStart(Date.parse(`${date}T12:00:00Z`) / 1000, timezone);

/** The games of a day and of so many days after it. Without a number of days, all games up to that day. */
function inPeriod(games: readonly PlayedGame[], org: Org, fromDate: string, days: number | null): PlayedGame[] {
  const from = startOf(fromDate, org);
  // The loose comparison catches undefined as well as null, while 0 goes on to the bounded range
  // below.
  if (days == null) return games.filter(({ start }) => start < from + day);
  // The end is left out, so neighbouring periods share no game. With days 0 the range is one day
  // long; with 6 it is 7 * 86,400 = 604,800 seconds from the start of fromDate.
  return games.filter(({ start }) => start >= from && start < from + (days + 1) * day);
}

/** How much a class has played in the last days before a date, compared with as many days before those. */
function headline(call: OfPeriod, days: number) {
  // The end of fromDate, so that day itself still counts.
  const until = startOf(call.body.fromDate, call.org) + day;
  const users = pupils(call);
  // The lower bound is included and the upper one is not, so a game that starts exactly where the
  // two windows meet counts in now and not in before. For 30 days each window is 2,592,000 seconds
  // long.
  const between = (from: number, to: number) => {
    // The games of all pupils go into one list, so the figures are for the class as a whole and
    // not a mean per pupil.
    const games = users.flatMap((user) => user.games.filter(({ start }) => start >= from && start < to));
    return { ...effort(games, call.org.timezone), games: games.length };
  };
  return { now: between(until - days * day, until), before: between(until - 2 * days * day, until - days * day) };
}

/**
 * Only the effort figures follow from the games passed in. The total of coins is the user's own,
 * whatever the period.
 */
function effortRow(user: User, games: readonly PlayedGame[], org: Org) {
  const { id, firstName: first_name, lastName: last_name, vorlname, avatar: image, totalCoins } = user;
  return { id, first_name, last_name, vorlname, image, ...effort(games, org.timezone), total_coins: totalCoins };
}

/** The status for a speed in seconds, from 1, the best, to 11. */
const statusAt = (speed: number): number => Math.min(11, Math.ceil(speed));

/**
 * The heat goes out as JSON text inside the answer, so a reader has to parse it a second time.
 */
const row = ({ id, timestamp, heat }: { id: number; timestamp: number; heat: readonly number[] }, user: User) => ({
  id,
  timestamp,
  qch: JSON.stringify(heat),
  first_name: user.firstName,
  last_name: user.lastName,
});

export const legacyClassStats: Calls = {
  /**
   * Each pupil's effort. Without a period the figures end before the given day; the client asks for that day with
   * period 0 and adds it.
   */
  'ClassStats/effortStudents': (call: OfPeriod) => ({
    users: pupils(call).map((user) => {
      const { fromDate, timePeriod } = call.body;
      // The open case stops at the start of fromDate, where inPeriod without a number of days
      // would take that day in too. Adding the answer for period 0 therefore counts each game
      // once.
      const games =
        timePeriod == null
          ? user.games.filter(({ start }) => start < startOf(fromDate, call.org))
          : inPeriod(user.games, call.org, fromDate, timePeriod);
      return effortRow(user, games, call.org);
    }),
  }),
  'ClassStats/effortStudentsLastWeek': (call: OfBand) => ({
    users: pupils(call).map((user) => {
      // A rolling 604,800 seconds back from now, so the edge falls in the middle of a day and not
      // at midnight.
      const since = call.world.seconds() - 7 * day;
      return effortRow(
        user,
        user.games.filter(({ start }) => start >= since),
        call.org,
      );
    }),
  }),
  'ClassStats/effortStudent': ({
    userOf,
    org,
    body,
  }: Call<{ userId: number; fromDate: string; timePeriod: number | null }>) => {
    const user = userOf(body.userId);
    const done = effort(inPeriod(user.games, org, body.fromDate, body.timePeriod), org.timezone);
    // The same figures as in effortRow but under other names, so a field added to effort doesn't
    // appear here by itself. The total of coins isn't limited to the period.
    return {
      coinsEarned: done.coins_earned,
      correctAnswers: done.correct_answers,
      wrongAnswers: done.wrong_answers,
      secondsPlayed: done.seconds_played,
      days: done.days,
      totalCoins: user.totalCoins,
    };
  },
  'ClassStats/studioStudents': (call: OfBand) => ({
    users: pupils(call).map((user) => {
      // Starting from 0 gives a pupil without studio games a best of 0, which the answer below
      // shows as a dash.
      const best = gamesOf(user, 's').reduce((most, { correct }) => Math.max(most, correct), 0);
      // A best score of 25 gives 60 / 25 = 2.4 and so status 3; a score of 5 gives 12, which is
      // capped at 11. Without a present speed, Infinity stands in and also ends at 11.
      return {
        ...classmateRecord(user),
        first_speed: studioSpeed(firstStudioGames(user)),
        speed: studioSpeed(lastStudioGames(user)),
        best_score: best,
        best_vorlstatus: best ? statusAt(60 / best) : '-',
        vorlstatus: statusAt(studioSpeed(lastStudioGames(user)) ?? Infinity),
        games: gamesOf(user, 's').length,
      };
    }),
  }),

  'ClassStats/heatmap': (call: OfBand) => ({ ...meanHeat(pupils(call).map(heatNow)) }),
  'ClassStats/classHeatmaps': (call: Call<{ bandId: number; when: number | null }>) =>
    pupils(call).flatMap((user) => {
      // Without a moment, nothing is too late and the newest heatmap is chosen.
      const until = call.body.when ?? Infinity;
      // Takes the last match in the list, which is the latest one only as long as heatmapHistory
      // answers oldest first.
      const latest = heatmapHistory(user, call.world.seconds()).findLast(({ timestamp }) => timestamp <= until);
      // A pupil with no heatmap by then gets no row at all, so the answer may be shorter than the
      // class.
      return latest ? [row(latest, user)] : [];
    }),
  /** Newest first. */
  'ClassStats/classHeatmapHistory2': (call: OfBand) =>
    pupils(call)
      .flatMap((user) => heatmapHistory(user, call.world.seconds()).map((heatmap) => row(heatmap, user)))
      .sort((a, b) => b.timestamp - a.timestamp),
  'ClassStats/studentHeatmapHistory2': ({ world, userOf, body }: Call<{ userId: number }>) => {
    const user = userOf(body.userId);
    // The history is turned round instead of sorted, so this too relies on heatmapHistory's order.
    return heatmapHistory(user, world.seconds(), 'day played')
      .map((heatmap) => row(heatmap, user))
      .toReversed();
  },
  'ClassStats/classStudentData': (call: OfBand) => pupils(call).map(classmateRecord),
  'ClassStats/studentData': ({ userOf, body }: Call<{ userId: number }>) => [classmateRecord(userOf(body.userId))],

  'ClassStats/historyGraphData': (call: Call<{ bandId: number; startTS: number; endTS: number }>) => {
    const { startTS, endTS } = call.body;
    // Both ends count here, unlike in inPeriod: a game that starts exactly at endTS is included.
    const games = pupils(call).flatMap((user) => user.games.filter(({ start }) => start >= startTS && start <= endTS));
    return dayStats(games, call.org.timezone);
  },
  'ClassStats/tablesBreakdown': (call: OfBand) =>
    pupils(call).map((user) => ({ id: user.id, qch: JSON.stringify(heatNow(user)) })),

  'ClassStats/userHistory': (call: Call<{ bandId: number; startTS: number; endTS: number }>) => {
    const { startTS, endTS } = call.body;
    // The caller's own games, whichever class the body names.
    const own = call.me.games.filter(({ start }) => start >= startTS && start <= endTS);
    return dayStats(own, call.org.timezone);
  },
  'ClassStats/headlines': (call: OfPeriod) => headline(call, 30),
  'ClassStats/headlineStatements': (call: OfPeriod) => headline(call, call.body.timePeriod ?? 30),
  'ClassStats/headlineStudents': (call: OfPeriod) => ({
    users: pupils(call)
      .map((user) =>
        effortRow(user, inPeriod(user.games, call.org, call.body.fromDate, call.body.timePeriod), call.org),
      )
      .sort((a, b) => b.correct_answers - a.correct_answers),
  }),
  'ClassStats/headlineHistory': (call: OfPeriod) =>
    dayStats(
      pupils(call).flatMap((user) => inPeriod(user.games, call.org, call.body.fromDate, call.body.timePeriod)),
      call.org.timezone,
    ),
  'ClassStats/extraStatsForUsers': (call: OfBand) =>
    pupils(call).map((user) => ({ id: user.id, games: user.games.length, lastseen: user.lastseen })),
};
