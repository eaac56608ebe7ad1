/*
 * Keeps players, recorded games and matches in three world tables and serves them to staff.
 * Players and games are looked up by their codes with a scan of the table, and an unknown code
 * ends the call with a 404. A new match takes two recorded games and is stored under a fresh id,
 * from which its own code is derived. Matches leave here through one function that joins each game
 * with its player.
 */
import type { DloGame, DloMatch, DloUser } from '#app/staff/matches/dlo-records';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import type { World } from '#local/world/world';

/** A game of one player. A match consists of two. */
interface Game extends DloGame {
  /**
   * The key of the player in `duelornUsers`, by which a match finds the names for its two games.
   */
  readonly userId: number;
}
interface Match {
  readonly code: string;
  readonly games: readonly [Game, Game];
}

export const duelornUsers = (world: World) => world.table<DloUser & { id: number }>('duelornUsers');
export const duelornGames = (world: World) => world.table<Game>('duelornGames');
export const duelornMatches = (world: World) => world.table<Match>('duelornMatches');

/** Letters and digits without I, O, 0 and 1, which look alike. */
const signs = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
/** A code of six signs, different for each id. */
export const duelornCode = (id: number): string =>
  Array.from(
    { length: 6 },
    (_, place) => signs[Math.floor((id * 7919 + 104_729) / signs.length ** place) % signs.length],
  ).join('');

function found<T>(entry: T | undefined): T {
  // Thrown rather than returned, so callers can use the result at once and nothing after a failed
  // lookup runs.
  if (!entry) throw new Refusal(404, { error: 'invalidCode', message: 'Nothing has that code.' });
  return entry;
}

const playerOf = (world: World, code: string) =>
  found([...duelornUsers(world).values()].find(({ user_code }) => user_code === code));
const gameOf = (world: World, code: string) =>
  found([...duelornGames(world).values()].find((game) => game.code === code));

function sent(world: World, { code, games }: Match): DloMatch {
  // Both lists keep the order of `games`, so `user1` belongs to `user1Game`. The player of a
  // recorded game has to be in the table, as a missing one is not checked for here.
  const [user1, user2] = games.map(({ userId }) => duelornUsers(world).get(userId)!) as [DloUser, DloUser];
  const [user1Game, user2Game] = games.map((game) => ({ correct: game.correct_count, wrong: game.wrong_count }));
  return { code, user1, user2, user1Game: user1Game!, user2Game: user2Game! };
}

/** The players, recorded games and matches of an event in which celebrities play against pupils. */
export const dlo: Calls = {
  'Dlo/celebList': staff(({ world }) => [...duelornUsers(world).values()].filter(({ type }) => type === 'celeb')),
  'Dlo/searchUsers': staff(({ world, body }: Call<{ search: string }>) => {
    const search = body.search.toLowerCase();
    // The line break between the two names stops a search from matching across the end of one and
    // the start of the other. An empty search finds all players.
    return [...duelornUsers(world).values()].filter(({ name, vorlname }) =>
      `${name}\n${vorlname}`.toLowerCase().includes(search),
    );
  }),
  'Dlo/updateUser': staff(({ world, body }: Call<{ user: DloUser }>) => {
    // A missing, zero or non-numeric id makes a new player. With a known id the stored entry is
    // replaced whole, not merged, so the client has to send all fields.
    const id = Number(body.user.id) || world.nextId();
    // A code that is sent along is kept. Otherwise it follows from the id: id 1 gives 112648,
    // whose base-32 digits from the lowest up are 8, 0, 14, 3, 0, 0, hence JAQDAA.
    const user = { ...body.user, id, user_code: body.user.user_code || duelornCode(id) };
    duelornUsers(world).set(id, user);
    return user;
  }),
  'Dlo/userGames': staff(({ world, body }: Call<{ userCode: string }>) => {
    const { id } = playerOf(world, body.userCode);
    return [...duelornGames(world).values()].filter(({ userId }) => userId === id);
  }),
  'Dlo/userMatches': staff(({ world, body }: Call<{ gameCode: string }>) =>
    [...duelornMatches(world).values()]
      .filter(({ games }) => games.some(({ code }) => code === body.gameCode))
      .map((match) => sent(world, match)),
  ),
  'Dlo/createMatch': staff(({ world, body }: Call<{ gameCode1: string; gameCode2: string }>) => {
    const id = world.nextId();
    // Both games are looked up before anything is stored, so a wrong code leaves no half-made
    // match behind.
    const games = [gameOf(world, body.gameCode1), gameOf(world, body.gameCode2)] as const;
    const match = { code: duelornCode(id), games };
    duelornMatches(world).set(id, match);
    return sent(world, match);
  }),
};
