/*
 * Makes up reports of suspicious games. A caller names a sign by its place in `signs`; `flag` then
 * draws a device and a measurement from `random` and stores the report in the world's table. The
 * game itself is not examined: it gives only its code and the time of the report.
 */
import { type AntiCheatEvent } from '#app/staff/anti-cheat/anti-cheat-records';
import { type Random } from '#local/demo/random';
import type { PlayedGame, User } from '#local/world/records';
import { type World } from '#local/world/world';

export interface Sign {
  label: string;
  severity?: string;
  headline: string;
  detail: string;
  /** A text with what was measured in one game. */
  measure(random: Random): string;
}

/** The signs by which cheating is noticed, the strongest first. */
export const signs: readonly Sign[] = [
  {
    label: 'Answers without a key press',
    severity: 'high',
    headline: 'Answers came in without any key or touch',
    detail: 'Every answer was there at once. A person presses a key for each digit.',
    measure: (random) => `0 keys for ${random.whole(40, 160)} answers`,
  },
  {
    label: 'A steady beat',
    severity: 'high',
    headline: 'The time between answers hardly changed',
    detail: 'People are quicker with easy facts. Here a hard fact took as long as an easy one.',
    measure: (random) => `${random.whole(38, 90)} answers within ±${random.whole(1, 6)} ms`,
  },
  {
    label: 'Faster than hands can type',
    severity: 'medium',
    headline: 'Digits followed each other faster than hands can type',
    detail: 'A few such answers happen to anybody. Many in one game are rare.',
    measure: (random) => `median ${random.whole(12, 29)} ms between digits`,
  },
  {
    label: 'Played in a hidden window',
    severity: 'medium',
    headline: 'The game went on while its window was hidden',
    detail: 'Answers were given while another window or tab lay over the game.',
    measure: (random) => `${random.whole(5, 40)} answers while hidden`,
  },
  {
    label: 'Far above the usual speed',
    headline: 'Much faster than this student has ever been',
    detail: 'Somebody else may have played with this login, or the student has practised elsewhere.',
    measure: (random) => `${random.whole(3, 6)} times the usual speed`,
  },
];

/**
 * Holds the place of the sign and not the sign itself, so a new entry in the middle of `signs`
 * would change what stored games point to.
 */
export interface FlaggedGame extends AntiCheatEvent {
  userId: number;
  /** The place of its sign in `signs`. */
  sign: number;
}

export const flaggedGames = (world: World) => world.table<FlaggedGame>('flaggedGames');

const devices = [
  ['Windows', 'Chrome 141'],
  ['ChromeOS', 'Chrome 140'],
  ['macOS', 'Safari 26'],
  ['iPad', 'App'],
] as const;

/**
 * `sign` must be a valid place in `signs`, or this throws before anything is stored. The timestamp
 * is the end of the game: a start of 1000 with 60 seconds gives 1060.
 */
export function flag(world: World, random: Random, user: User, { start, seconds, code }: PlayedGame, sign: number) {
  const id = world.nextId();
  const [platform, browser] = random.pick(devices);
  const measured = { gameType: code, summary: signs[sign]!.measure(random), platform, browser };
  // Only the iPad entry has `App` as its browser. Games in a real browser have no app version.
  const appVersion = browser === 'App' ? '7.4.1' : undefined;
  flaggedGames(world).set(id, { id, userId: user.id, sign, timestamp: start + seconds, ...measured, appVersion });
}
