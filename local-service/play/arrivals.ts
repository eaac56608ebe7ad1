import { Random } from '#local/demo/random';
import type { Arrival, PlayedGame, User } from '#local/world/records';

const devices = [
  { appType: 'webApp', appVersion: '4.24.0415', osVersion: 'Chrome OS 126' },
  { appType: 'ios', appVersion: '4.24.0301', osVersion: 'iPadOS 18.3' },
  { appType: 'android', appVersion: '4.23.1120', osVersion: 'Android 14' },
] as const;

/**
 * How a game reached the service. Those from before the start arrived at once, on weekdays from a computer of the
 * school and otherwise from home.
 */
export function arrivalOf(user: User, game: PlayedGame): Arrival {
  if (game.arrival) return game.arrival;
  const home = devices[new Random(user.id).whole(1, 2)]!;
  const atHome = [0, 6].includes(new Date(game.start * 1000).getUTCDay());
  return {
    ts: game.start + game.seconds + (game.id % 6),
    offline: false,
    ...(atHome ? home : devices[0]),
    ipAddress: atHome ? `203.0.113.${user.id % 250}` : `198.51.100.${user.orgId % 250}`,
  };
}
