import { randomAvatar } from '#local/avatar/outfits';
import type { Random } from '#local/demo/random';
import { duelornCode, duelornGames, duelornMatches, duelornUsers } from '#local/legacy/dlo';
import type { World } from '#local/world/world';

/** The players with their number of games. The last one of each kind has played none. */
const players = [
  ['celeb', 'Marlow Finch', 'Captain Cymbal', 3],
  ['celeb', 'Odette Brisk', 'Turbo Treble', 2],
  ['celeb', '', 'Mystery Maestro', 0],
  ['child', 'Tansy Rook', 'Jazzy Comet', 2],
  ['child', 'Perry Rook', 'Disco Badger', 1],
  ['child', 'Wren Sallow', 'Quiet Bassline', 0],
] as const;

/** Adds players of Duelorn, an event in which celebrities play against pupils, with their games and a match. */
export function seed(world: World, random: Random): void {
  const avatar = () => randomAvatar(random, 'f', world.seconds()).avatar;
  for (const [type, name, vorlname, games] of players) {
    const id = world.nextId();
    // The second picture is shown for wrong answers.
    const image2 = games > 1 ? avatar() : '';
    duelornUsers(world).set(id, { id, user_code: duelornCode(id), type, name, vorlname, image: avatar(), image2 });
    for (let game = 1; game <= games; game++) {
      const gameId = world.nextId();
      duelornGames(world).set(gameId, {
        userId: id,
        code: duelornCode(gameId),
        game_created_at: world.seconds() - game * 90_000,
        correct_count: random.whole(20, 70),
        wrong_count: random.whole(0, 6),
      });
    }
  }
  // The match is between the first celebrity and the first child.
  const games = [...duelornGames(world).values()];
  const id = world.nextId();
  duelornMatches(world).set(id, { code: duelornCode(id), games: [games[0]!, games[5]!] });
}
