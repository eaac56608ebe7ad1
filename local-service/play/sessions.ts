import { namesOfMode, slugOf, slugOfGame } from '#app/core/config/game-mode-names';
import { dateTimeText } from '#local/world/clock';
import type { PlayedGame, PlaySession, User } from '#local/world/records';
import { type World } from '#local/world/world';

/** From this id on, the client takes the times of a session as those on the school's clocks. */
const firstSessionId = 2_500_000;
export const newSessionId = (world: World): number => firstSessionId + world.nextId();

/** How much a game counts for in a session, which asks for games or for minutes. */
function countsFor({ code, seconds }: PlayedGame): number {
  return namesOfMode(slugOfGame(code)!).counts === 'games' ? 1 : Math.round(seconds / 60);
}

export function playedInSession(session: PlaySession, user: User): PlayedGame[] {
  const mode = slugOf(session.gameType);
  return user.games.filter(
    ({ code, start }) => slugOfGame(code) === mode && start >= session.start && start < session.end,
  );
}

export function sessionCount(session: PlaySession, user: User): number {
  return playedInSession(session, user).reduce((sum, game) => sum + countsFor(game), 0);
}

function base(world: World, session: PlaySession) {
  const zone = world.orgs.get(session.orgId)!.timezone;
  return {
    id: session.id,
    band_id: session.bandId,
    start: dateTimeText(session.start, zone),
    end: dateTimeText(session.end, zone),
    game_type: session.gameType,
    total_games: session.games,
    outside_school_hours: session.outsideSchoolHours ? '1' : '0',
  };
}

/**
 * A pupil's open and completed sessions. `number_of_games` tells how much is left, or how much was played beyond the
 * target.
 */
export function userSessions(world: World, user: User) {
  const now = world.seconds();
  const running = [...world.sessions.values()].filter(
    ({ bandId, start, end }) => user.bandIds.includes(bandId) && start <= now && end > now,
  );
  const rows = running.map((session) => {
    const left = session.games - sessionCount(session, user);
    return { done: left <= 0, row: { ...base(world, session), number_of_games: Math.abs(left) } };
  });
  return {
    active: rows.filter(({ done }) => !done).map(({ row }) => row),
    completed: rows.filter(({ done }) => done).map(({ row }) => row),
  };
}

/** A session as teachers see it in their list, with how far the class has come. */
export function sessionRecord(world: World, session: PlaySession) {
  const band = world.bands.get(session.bandId);
  const pupils = band ? world.pupilsOf(band) : [];
  const games = pupils.flatMap((pupil) => playedInSession(session, pupil));
  const done = pupils.filter((pupil) => sessionCount(session, pupil) >= session.games).length;
  return {
    ...base(world, session),
    number_of_games: session.games,
    completion: [done, pupils.length],
    avg_games_played: pupils.length ? games.length / pupils.length : 0,
    ...averages(games),
  };
}

/** A session with the results of one pupil. */
export function pupilSession(world: World, session: PlaySession, user: User) {
  const { id, start, end } = base(world, session);
  const { avg_accuracy: accuracy, avg_time_correct: avgTimeCorrect } = averages(playedInSession(session, user));
  const games = { gamesPlayed: sessionCount(session, user), numberOfGames: session.games };
  return { id, start, end, gameType: session.gameType, ...games, accuracy, avgTimeCorrect };
}

function averages(games: readonly PlayedGame[]) {
  const sum = (key: 'correct' | 'wrong' | 'seconds') => games.reduce((total, game) => total + game[key], 0);
  const correct = sum('correct');
  return {
    avg_accuracy: correct ? correct / (correct + sum('wrong')) : 0,
    avg_time_correct: correct ? (sum('seconds') * 1000) / correct : 0,
  };
}
