import { gamesOf, studioSpeed } from '#local/play/games';
import { type User } from '#local/world/records';

/** Names of the levels. The first one is the best. */
export const statusNames = [
  'Vorl Hero',
  'Vorl Legend',
  'Vorlant',
  'Headliner',
  'Support Act',
  'Breakthrough Artist',
  'Unsigned Act',
  'Gigger',
  'Busker',
  'Garage Vorler',
  'Wannabe',
];

/**
 * The pupil's speed after each Studio game from the tenth on, the oldest first. `speed` is in seconds for a question,
 * `timestamp` in Unix seconds.
 */
function speeds(user: User): { speed: number; timestamp: number }[] {
  const games = gamesOf(user, 's');
  return games.flatMap(({ start }, place) => {
    const speed = studioSpeed(games.slice(Math.max(0, place - 9), place + 1));
    return speed ? [{ speed, timestamp: start }] : [];
  });
}

/** The pupil's best speed ever, with the time when it was first reached. */
export function highestSpeed(user: User) {
  return speeds(user).sort((one, other) => one.speed - other.speed)[0] ?? null;
}

/** Each time at which the pupil reached a better status than ever before. Level 0 is the best, 10 the lowest. */
export function levelUps(user: User) {
  let best = Infinity;
  return speeds(user).flatMap(({ speed, timestamp }) => {
    const level = Math.min(10, Math.ceil(speed) - 1);
    if (level >= best) return [];
    best = level;
    return [{ level, levelTs: timestamp, studioSpeed: Math.round(speed * 1000) }];
  });
}
