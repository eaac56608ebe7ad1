import { gamesOf, tableOrder } from '#local/play/games';
import { dateTimeText } from '#local/world/clock';
import type { User } from '#local/world/records';
import type { World } from '#local/world/world';

/**
 * The gig asks a hundred multiplications, table by table in the order in which they are learnt. From each level it
 * leads to a place on the ladder of the automatic tables, which has five levels for each table.
 */
export const gigLevels = tableOrder.map((table, place) => ({
  leftTables: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12],
  rightTables: [table],
  questionCount: place === 0 ? 10 : 9,
  direction: 'mix' as const,
  multiplicationRatio: 1,
  divisionRatio: 0,
  pass_threshold: 8,
  fail_bounce_level: place * 5 + 1,
  succ_bounce_level: place * 5 + 6,
}));

export const gigConfig = { length: 300, tables: null, levels: gigLevels };

/** The classes from which no gigs are collected, by their ids. */
export const gigsOff = (world: World): Map<number, boolean> => world.table<boolean>('gigsOff');

/**
 * Whether a gig is open to the user: one in each month, unless none are collected from a class of theirs, and always
 * when a teacher has asked for one.
 */
export function gigState(world: World, user: User) {
  const { timezone } = world.orgs.get(user.orgId)!;
  const last = gamesOf(user, 'b').at(-1)?.start ?? null;
  const month = (ts: number) => dateTimeText(ts, timezone).slice(0, 7);
  const isPlayed = last !== null && month(last) === month(world.seconds());
  const isOff = user.bandIds.some((id) => gigsOff(world).has(id));
  return { enabled: user.gigForced || !(isPlayed || isOff), force: user.gigForced, last_played_at: last };
}
