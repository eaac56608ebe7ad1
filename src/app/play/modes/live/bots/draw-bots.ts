import { environment } from '#env';
import type { Bot, BotRosterEntry } from './bots.service';

interface BotCount {
  min: number;
  max: number;
}

export const usualCount: BotCount = { min: 3, max: 15 };

/** A number in [0, 1), the same for the same seed on every device. */
export function seeded(seed: number): number {
  const value = Math.sin(seed) * 10_000;
  return value - Math.floor(value);
}

/**
 * Draws the bots of a live stage. Everybody who waits there must see the same ones, so the order of every step counts.
 * @param seed key of the stage's game
 */
export function drawBots(seed: number, { min, max }: BotCount, roster: readonly BotRosterEntry[]): Bot[] {
  const count = seeded(seed) * (max - min) + min;
  // No client draws the roster's second player. One that did would show other bots than the rest.
  const used = new Set([1]);
  const bots: Bot[] = [];
  let next = seed + 1;
  for (let index = 0; index < count; index++) {
    let value = seeded(next);
    let place = Math.floor(value * (roster.length - 1));
    while (used.has(place)) {
      value = seeded(++next);
      place = Math.floor(value * (roster.length - 1));
    }
    used.add(place);
    next++;
    const { image, speed } = roster[place];
    // The mark tells developers bots from people.
    const name = (environment.debug ? '#' : '') + roster[place].name;
    // The bot comes within the last 55 seconds before the start. One in five of the later ones leaves again.
    const share = (Math.round(value * 10_000) % 100) / 100;
    const joinTime = Math.ceil(share * 55);
    const leaves = index > min && Math.round(value * 1000) % 100 >= 80;
    const leaveTime = leaves ? Math.round(share * joinTime) : 0;
    bots.push({ id: index, name, image, vorlspeed: speed, joinTime, leaveTime, correct: 0, incorrect: 0 });
  }
  return bots;
}
