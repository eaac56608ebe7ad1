/*
 * Answers the statistics screens with speeds, levels, heatmaps and games by day or by page. The
 * figures are computed from the users' games and certificates at each call, and nothing is stored.
 * Games start at a time in seconds, while the game log's bounds are in milliseconds, so one side
 * must be converted before they are compared. Days follow the organisation's time zone through
 * byDay.
 */
import { type Call, type Calls } from '#local/http/calls';
import { certificatesOf } from '#local/play/certificates';
import { byDay } from '#local/play/day-stats';
import { firstStudioGames, heatNow, lastStudioGames, studioSpeed } from '#local/play/games';
import { meanHeat } from '#local/play/heatmaps';
import { highestSpeed } from '#local/play/level-ups';
import { RoleId } from '#app/core/state/codes';
import { nameFormatOf } from '#local/world/classmates';
import { type User } from '#local/world/records';
import { shownName } from '#local/world/summary';

/**
 * Only the first letter of the last name is given, so Ada Brook becomes 'Ada B'.
 */
const realName = ({ firstName, lastName }: User) => `${firstName} ${lastName[0] ?? ''}`;

interface LogQuery {
  /**
   * Counts from 0: page 2 with a size of 25 starts after the first 50 games.
   */
  page: number;
  pageSize: number;
  userId: number;
  /**
   * An empty text lets games of every type through.
   */
  gameType: string;
  /** Milliseconds. */
  startTs: number | null;
  /**
   * A game that starts exactly here is left out, whereas one at startTs is included. Null leaves
   * that side open.
   */
  endTs: number | null;
}

export const statistics: Calls = {
  'GET stats/:orgId/studentStats': ({ world, me, orgOf, params }) => {
    const org = orgOf(params['orgId']);
    const nameFormat = nameFormatOf(org);
    const forPupil = me.role === RoleId.Student;
    const names = (user: User) => {
      // Other pupils see an anonymised pupil under the shown name in both fields. The pupil's own
      // row keeps the real name, and adults skip this branch.
      if (forPupil && user.anonymise)
        return { name: user === me ? realName(user) : shownName(user), vorlname: shownName(user) };
      // Under the 'vorl' format a pupil gets an empty name and has only vorlname to show. Adults
      // get the real name under any format.
      return { name: forPupil && nameFormat === 'vorl' ? '' : realName(user), vorlname: user.vorlname };
    };
    return {
      users: world.usersOf(org.id).map((user) => ({
        id: user.id,
        ...names(user),
        studio_baseline: studioSpeed(firstStudioGames(user)) ?? '-',
        average_time: studioSpeed(lastStudioGames(user)) ?? '-',
        total_coins: user.totalCoins,
        image: user.avatar,
        maths: world.classOf(user, 'maths')?.name ?? '',
        pastoral: world.classOf(user, 'pastoral')?.name ?? '',
        user_yeargroup: user.yeargroup,
        is_teacher: user.role !== RoleId.Student,
      })),
      showChart: org.chart_settings['showChart'] ?? 'yes',
      nameFormat,
      userYeargroup: me.yeargroup,
    };
  },

  'GET stats/:orgId/studioUserSingle/:bandId/:userId': ({ world, bandOf, userOf, params }) => {
    const user = userOf(params['userId']);
    // A pupil who is not in this class gives an empty list, not a refusal.
    if (!user.bandIds.includes(bandOf(params['bandId']).id)) return [];
    const { id, firstName, lastName, vorlname } = user;
    const levels = certificatesOf(world, user).map(({ level, timestamp, studio_speed_ms }) => ({
      level,
      levelTs: timestamp,
      studioSpeed: studio_speed_ms,
    }));
    // Both values are null for a pupil who has no certificate or no speed yet.
    const best = {
      levelup_timestamp: levels.at(-1)?.levelTs ?? null,
      best_average_time: highestSpeed(user)?.speed ?? null,
    };
    return [{ id, firstName, lastName, vorlname, levels, ...best }];
  },

  'GET userstats/usersAvgHeatmap': ({ userOf, query }) => {
    const ids = (query['userIds'] ?? '').split(',').filter(Boolean);
    return { ...meanHeat(ids.map((id) => heatNow(userOf(id)))) };
  },

  'GET userstats/daystat/history/:userId': ({ userOf, org, params, query }) => {
    // Both bounds are in seconds and inclusive, and a missing one leaves its side open.
    const since = Number(query['startTs'] ?? 0);
    const until = Number(query['endTs'] ?? Infinity);
    // Days are given whole: one that begins within the span comes with all of its games.
    const games = userOf(params['userId']).games.filter(({ start }) => start >= since && start <= until + 90_000);
    // The margin above is 25 hours, the length of a day on which the clocks go back. It can let in
    // games of a day after the span, which the filter on the day's id removes. A day that began
    // before the span is dropped as well.
    return [...byDay(games, org.timezone)]
      .filter(([id]) => id >= since && id <= until)
      .map(([id, played]) => ({
        id,
        numGames: played.length,
        numCorrect: played.reduce((sum, { correct }) => sum + correct, 0),
        numIncorrect: played.reduce((sum, { wrong }) => sum + wrong, 0),
        secondsPlayed: played.reduce((sum, { seconds }) => sum + seconds, 0),
        numCoins: played.reduce((sum, { coins }) => sum + coins, 0),
      }));
  },

  'POST user/gameLog': ({ userOf, body }: Call<LogQuery>) => {
    const games = userOf(body.userId)
      .games.filter(
        ({ code, start }) =>
          (!body.gameType || code === body.gameType) &&
          start * 1000 >= (body.startTs ?? 0) &&
          start * 1000 < (body.endTs ?? Infinity),
      )
      .toReversed();
    // The total counts all matching games, not just this page. A game's duration is split in two:
    // 135 seconds go out as length 2 and time 15.
    const first = body.page * body.pageSize;
    return {
      total: games.length,
      data: games.slice(first, first + body.pageSize).map(({ id, start, code, seconds, correct, wrong }) => ({
        id,
        createdAt: start,
        gameType: code,
        length: Math.floor(seconds / 60),
        time: seconds % 60,
        correct,
        incorrect: wrong,
      })),
    };
  },
  'POST user/aggregatedGameLog': ({ userOf, org, body }: Call<LogQuery>) =>
    [...byDay(userOf(body.userId).games, org.timezone)].map(([ts, played]) => ({ ts, games: played.length })),
};
