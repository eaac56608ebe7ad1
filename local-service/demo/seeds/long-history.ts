import { person } from '#local/demo/builders';
import { type WorldOptions } from '#local/demo/demo';
import { type Random } from '#local/demo/random';
import { playHistory } from '#local/play/games';
import { type World } from '#local/world/world';

/** Gives one pupil of the large school two years of games. */
export function seed(world: World, random: Random, { large }: WorldOptions): void {
  if (!large) return;
  const pupil = person(world, 'otto.finch');
  pupil.games.length = 0;
  playHistory(pupil, random, world.seconds(), 730, world.nextId);
}
