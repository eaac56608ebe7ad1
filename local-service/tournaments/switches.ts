import { type World } from '#local/world/world';

/** How the leaderboards behave. Staff can set the interval, and tests can change all of it. */
export interface Switches {
  /** What the leaderboard API says of itself. */
  available: boolean;
  /** Boards and figures are hidden, as under load. */
  disabled: boolean;
  /** Seconds between updates. */
  autoRefresh: number;
  /** How often an ordered certificate pack is asked for until it is ready. */
  packPolls: number;
}

export function switches(world: World): Switches {
  const table = world.table<Switches>('leaderboardSwitches');
  if (!table.size) table.set(0, { available: true, disabled: false, autoRefresh: 60, packPolls: 2 });
  return table.get(0)!;
}
