/*
 * Takes in what a pupil's play produces and reports on it. Results go through saveGame, while
 * abandoned games are only logged and the warm-up score is only kept as a setting, which the
 * check's progress is later read from. The daily figures are not stored: they are worked out on
 * each request from the games in `me.games` and the school's own time zone and limit. The
 * challenge list is the one call here wrapped for adults.
 */
import { isInSchoolHours } from '#app/core/domain/school-hours';
import type { GameResult } from '#app/game/engine/saving/game-result';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { dayStart, inZone } from '#local/world/clock';
import { saveGame } from '#local/play/saving';
import { userSessions } from '#local/play/sessions';
import { challengesOf, isAskedFor, managedChallenge } from '#local/play/vorlslams';

export const game: Calls = {
  'POST game/result': ({ world, me, body }: Call<GameResult>) => {
    // A result without clientInfo is taken as the caller's own. The refusal comes before saveGame,
    // so a game of someone else's leaves nothing behind.
    if (body.clientInfo && Number(body.clientInfo.user_id) !== me.id) throw new Refusal(422, { error: 'notYourGame' });
    saveGame(world, me, body);
    return { saved: true, coins: me.coins, totalCoins: me.totalCoins };
  },
  'POST game/leave': ({ world, me, body }: Call<{ games: unknown[] }>) => {
    world.log.push({ ts: world.seconds(), userId: me.id, name: 'abandonedGames', body: body.games });
    return { received: body.games.length };
  },
  'GET game/mtc-mode-settings': ({ me, org }) => ({
    mtcMode: (me.settings['mtcMode'] ?? org.settings['mtcMode']) === true,
    accessControl: (me.settings['accessControl'] ?? org.settings['accessControl']) === true,
  }),
  /** Saves the score of the warm-up before the check. It only shows that the pupil is ready and counts for nothing. */
  'POST mtc/student/:userId/warmup': ({ userOf, params, body }: Call<{ score: number }>) => {
    // Even a score of 0 counts as warmed up, because progressOf in mtc.ts tests only for
    // undefined.
    userOf(params['userId']!).settings['mtcWarmup'] = body.score;
    return { saved: true };
  },
  'GET vorlslam/:orgId': adult(({ world, orgOf, params, query }: Call) => {
    const { id } = orgOf(params['orgId']!);
    // Pages count from 1. A missing, zero or non-numeric page becomes 1, so page 2 with the
    // default size takes rows 25 to 49.
    const page = Number(query['page']) || 1;
    const size = Number(query['pageSize']) || 25;
    const rows = [...challengesOf(world).values()]
      .filter((entry) => entry.orgId === id && isAskedFor(world, entry, query))
      .sort((a, b) => b.created - a.created);
    const meta = { currentPage: page, totalItems: rows.length, itemsPerPage: size };
    return { items: rows.slice((page - 1) * size, page * size).map((entry) => managedChallenge(world, entry)), meta };
  }),

  'GET userstats/daily-play': ({ world, me, org }) => {
    const today = dayStart(world.seconds(), org.timezone);
    const games = me.games.filter(({ start }) => start >= today);
    const sum = (key: 'seconds' | 'correct' | 'wrong' | 'coins', of = games) =>
      of.reduce((total, played) => total + played[key], 0);
    const none = { active: false, minutes: 0, suspended: false, outOfHoursOnly: false };
    // Stored settings replace the defaults key by key. A school without a dailyLimit therefore
    // gets an inactive one with 0 minutes.
    const limit = { ...none, ...(org.settings['dailyLimit'] as Partial<typeof none> | undefined) };
    // A limit for outside school neither counts lessons nor holds in them.
    const isFree = (ts: number) => limit.outOfHoursOnly && isInSchoolHours(org, inZone(ts, org.timezone));
    const isSuspended = limit.active && isFree(world.seconds());
    // Only secondsPlayed leaves out games begun in school hours under an out-of-hours limit. With
    // 300 seconds in a lesson and 120 at home, it is 120 while gamesPlayed is 2.
    return {
      secondsPlayed: sum(
        'seconds',
        games.filter(({ start }) => !isFree(start)),
      ),
      gamesPlayed: games.length,
      gameTypesPlayed: new Set(games.map(({ code }) => code)).size,
      questionsAnswered: sum('correct') + sum('wrong'),
      correctAnswers: sum('correct'),
      coinsEarned: sum('coins'),
      limit: { ...limit, ...(isSuspended && { active: false, suspended: true }) },
      sessionGameTypes: userSessions(world, me).active.map(({ game_type }) => game_type),
    };
  },
};
