import { speedsOf } from '#app/staff/certificates/user/cert-levels';
import { bandNamed, person } from '#local/demo/builders';
import { coinsForAnswer } from '#local/play/games';
import { levelUps } from '#local/play/level-ups';
import { newSessionId } from '#local/play/sessions';
import type { PlayedGame, User } from '#local/world/records';
import { type World } from '#local/world/world';

const day = 86_400;

export function seed(world: World): void {
  const today = world.seconds() - (world.seconds() % day);
  reachBestStatusOn(world, person(world, 'mila.tarn'), today - 2 * day);

  // This gives the demo pupil's class more play sessions than fit on a page.
  const { id: bandId, orgId } = bandNamed(world, 'Robins Maths');
  for (let week = 4; week < 13; week++) {
    const id = newSessionId(world);
    const start = today - 7 * week * day + 9 * 3600;
    const gameType = ['garage', 'studio', 'soundcheck'][week % 3];
    const task = { gameType, games: 2 + (week % 4), outsideSchoolHours: false };
    world.sessions.set(id, { id, orgId, bandId, start, end: start + 5 * day, ...task });
  }
}

/** Lets the pupil reach the best status on this day. The Studio games before it are kept just short of that. */
function reachBestStatusOn(world: World, pupil: User, midnight: number): void {
  // So many correct answers in a minute are fast enough for the pupil's best status.
  const needed = Math.ceil(60_000 / speedsOf(levelUps(pupil).at(-1)?.level ?? 3).max);
  const scored = (game: Omit<PlayedGame, 'correct' | 'coins'>, correct: number) => ({
    ...game,
    correct,
    coins: correct * coinsForAnswer.s,
  });
  const earlier = pupil.games.map((game) =>
    game.code === 's' && game.start < midnight && game.correct >= needed ? scored(game, needed - 1) : game,
  );
  const evening = [1, 3, 2, 4, 3, 5, 2, 4, 5, 6].map((spare, place) => {
    const start = midnight + 19 * 3600 + place * 90;
    const game = { id: world.nextId(), name: `s-${start}-0`, code: 's', start, seconds: 60, wrong: place % 2 } as const;
    return scored(game, needed + spare);
  });
  const coinsOf = (games: readonly PlayedGame[]) => games.reduce((sum, { coins }) => sum + coins, 0);
  const games = [...earlier, ...evening].sort((one, other) => one.start - other.start);
  pupil.totalCoins += coinsOf(games) - coinsOf(pupil.games);
  pupil.games = games;
  pupil.lastseen = Math.max(pupil.lastseen, games.at(-1)!.start);
}
