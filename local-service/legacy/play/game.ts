/*
 * Serves what the play hub and the teachers' result screens need about games: saving and deleting
 * them, histories, and the gigs with their answers and switches. Games live on the user's record,
 * and `gamesOf` picks them by a one-letter kind, which row functions then reshape for the client.
 * Calls about a class run the same row functions over its pupils. Gigs have two separate controls:
 * a table of bands that are switched off, and a mark on a pupil that forces one.
 */
import type { GameResult } from '#app/game/engine/saving/game-result';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { recentTournaments } from '#local/legacy/viru';
import { autoSchedule } from '#local/legacy/play/auto-schedule';
import { answersOf, firstStudioGames, gamesOf, lastStudioGames, scores } from '#local/play/games';
import { gigAnswers } from '#local/play/gig-answers';
import { gigsOff } from '#local/play/gigs';
import type { User } from '#local/world/records';
import { saveGame } from '#local/play/saving';
import { userSessions } from '#local/play/sessions';
import { userBands } from '#local/world/summary';
import { challengesOf } from '#local/play/vorlslams';

type OfUser = Call<{ userId: number }>;
type OfBand = Call<{ bandId: number }>;

/** A gig's figures, some of them under several names, since each of the screens has its own. */
const gigRow = (user: User) => (game: User['games'][number]) => ({
  id: game.id,
  user_id: user.id,
  ts: game.start,
  game_created_at: game.start,
  client_game_created_at: game.start,
  correct: game.correct,
  correct_count: game.correct,
  wrong_count: game.wrong,
  avg_time_correct: game.correct ? Math.round((game.seconds * 1000) / game.correct) : 0,
});

function gigRows({ userOf, body }: OfUser) {
  const user = userOf(body.userId);
  // The average time is in milliseconds: 20 correct answers in 60 seconds give 3000. Without a
  // correct answer it is 0, which avoids dividing by zero.
  return gamesOf(user, 'b').map(gigRow(user));
}

/**
 * The start in seconds becomes UTC text without milliseconds or zone, so 86400 gives "1970-01-02
 * 00:00:00". The answers are sent as JSON text inside the row, not as a list.
 */
const soundcheckRow = (user: User) => (game: User['games'][number]) => ({
  id: game.id,
  total_score: game.correct,
  timestamp: new Date(game.start * 1000).toISOString().slice(0, 19).replace('T', ' '),
  answers: JSON.stringify(answersOf(user, game)),
});

export const legacyGame: Calls = {
  'Game/playData': (call: OfUser) => {
    const { world, userOf, org, body } = call;
    const user = userOf(body.userId);
    // Counts challenges made to this user that are still open. Those the user has sent to others
    // are left out.
    const waiting = [...challengesOf(world).values()].filter(
      ({ challengee, completed }) => !completed && challengee.userId === user.id,
    );
    return {
      botws: recentTournaments(call),
      bands: userBands(world, user),
      sessions: userSessions(world, user),
      last10StudioGames: scores(lastStudioGames(user)),
      settings: org.chart_settings,
      battles: [],
      atm: autoSchedule(world, user),
      dualChallengesCount: waiting.length,
    };
  },
  'Game/submitAnswers': ({ world, me, body }: Call<GameResult>) => {
    // The game is saved for the signed-in user, whoever the body may name.
    saveGame(world, me, body);
    return { saved: true };
  },
  'Game/deleteGame': ({ userOf, body }: Call<{ userId: number; gameTimestamp: number }>) => {
    const user = userOf(body.userId);
    // The client names a game by its start in seconds, not by its id. If two games share a start,
    // the first one found is taken.
    const game = user.games.find(({ start }) => start === Number(body.gameTimestamp));
    // An unknown start is no error: nothing changes, and the reply has the same form. Repeating a
    // call is therefore harmless once the game is gone.
    if (game) {
      user.games = user.games.filter((other) => other !== game);
      // Coins from the game may already be spent, so the balance stops at zero while the total
      // drops in full. With 10 coins left and 200 in total, deleting a game worth 30 leaves 0 and
      // 170.
      user.coins = Math.max(0, user.coins - game.coins);
      user.totalCoins -= game.coins;
    }
    // Worked out after the removal, so that the client can replace both lists with ones that lack
    // the deleted game.
    return { first10_studio: scores(firstStudioGames(user)), last10_studio: scores(lastStudioGames(user)) };
  },
  'Game/logCheat': ({ world, me, body }) => {
    world.log.push({ ts: world.seconds(), userId: me.id, name: 'cheat', body });
    return { ok: true };
  },
  'Game/appReviewStatus': ({ me }) => ({
    daysPlayed: new Set(me.games.map(({ start }) => Math.floor(start / 86_400))).size,
    atmPassed: false,
  }),
  'Game/setOwnTablesEnabled': ({ userOf, body }: Call<{ userId: number; enabled: boolean }>) => {
    userOf(body.userId).settings['setOwnTables'] = body.enabled;
    return { ok: true };
  },
  'Game/pastoralTables': ({ me, bandOf, body }: OfBand) =>
    // Families and tutors' groups play under their organisation's id, and have no tables set.
    Number(body.bandId) === me.orgId ? [] : bandOf(body.bandId).tables,
  'Game/saveVoiceAnswers': () => ({ ok: true }),
  'Game/logVoiceRecognitionGame': () => ({ ok: true }),
  /** No screen asks for this, and nothing here sets that progress yet. */
  'Game/resetMtc': ({ me }) => {
    delete me.settings['mtcProgress'];
    return { ok: true };
  },

  'Game/soundCheckGames2': ({ userOf, body }: OfUser) => {
    const user = userOf(body.userId);
    return gamesOf(user, 'c').map(soundcheckRow(user));
  },
  'Game/classSoundcheckResults': adult(({ world, bandOf, body }: OfBand) =>
    world.pupilsOf(bandOf(body.bandId)).map((user) => ({
      id: user.id,
      first_name: user.firstName,
      last_name: user.lastName,
      soundcheck: gamesOf(user, 'c').map(soundcheckRow(user)),
    })),
  ),
  'Game/studioGamesHistory': ({ userOf, body }: OfUser) => scores(gamesOf(userOf(body.userId), 's')),

  'Game/baselineStudentHistory': gigRows,
  'Game/baselineGames': gigRows,
  'Game/baselineAnswers': ({ world, userOf, body }: Call<{ gamelogId: number }>) => {
    const id = Number(body.gamelogId);
    // The request carries just the game's id, so the owner has to be searched for among all users.
    // An id that is not a number becomes NaN, which equals nothing and leads to the 404.
    const user = [...world.users.values()].find(({ games }) => games.some((game) => game.id === id));
    if (!user) throw new Refusal(404, { error: 'invalidId' });
    // The owner found goes through `userOf`, as a user id sent by the client does in the other
    // calls. The game is sure to be there, since the search above matched on it.
    return gigAnswers(userOf(user.id).games.find((game) => game.id === id)!);
  },
  'Game/baselineStudentsInBand': adult(({ world, bandOf, body }: OfBand) =>
    world.pupilsOf(bandOf(body.bandId)).map((user) => {
      const gigs = gamesOf(user, 'b').map(gigRow(user));
      // The first and last gig in the order that `gamesOf` gives. A pupil with a single gig has it
      // as both, and one with none gets neither field.
      const played = gigs.length ? { baseline: gigs[0], last: gigs.at(-1) } : {};
      return { id: user.id, first_name: user.firstName, last_name: user.lastName, ...played };
    }),
  ),
  'Game/classGigResults': adult(({ world, bandOf, body }: OfBand) =>
    world.pupilsOf(bandOf(body.bandId)).map((user) => ({
      id: user.id,
      first_name: user.firstName,
      last_name: user.lastName,
      force: user.gigForced,
      games: gamesOf(user, 'b').map(gigRow(user)),
    })),
  ),
  'Game/baselineBands': adult(({ world, me, orgOf, body }: Call<{ orgId: number }>) =>
    world.bandsOf(orgOf(body.orgId).id).map(({ id, name }) => ({
      id,
      name,
      favourite: me.favouriteBandIds.includes(id),
      enabled: gigsOff(world).has(id) ? '0' : '1',
    })),
  ),
  'Game/baselineSetBandEnabled': adult(({ world, bandOf, body }: Call<{ bandId: number; enabled: boolean }>) => {
    // The table holds the exceptions: a band that is not in it has gigs switched on.
    // `Game/baselineBands` reads the same table and reports '0' or '1' as text.
    const off = gigsOff(world);
    if (body.enabled) off.delete(bandOf(body.bandId).id);
    else off.set(bandOf(body.bandId).id, true);
    return { ok: true };
  }),
  'Game/forceGigGame': adult(({ userOf, body }: Call<{ userIds: number[] }>) => {
    // Sets the mark that `Game/classGigResults` and `autoSchedule` report as `force`. Repeating
    // the call changes nothing more.
    for (const id of body.userIds) userOf(id).gigForced = true;
    return { ok: true };
  }),
};
