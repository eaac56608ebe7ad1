import { type World } from '#local/world/world';

/** How the leaderboards behave; staff set the interval, tests any of them. */
export interface Switches {
  /** what the leaderboard API says of itself */
  available: boolean;
  /** boards and figures are hidden, as under load */
  disabled: boolean;
  /** seconds between updates */
  autoRefresh: number;
  /** how often an ordered certificate pack is asked for until it is ready */
  packPolls: number;
}

export function switches(world: World): Switches {
  const table = world.table<Switches>('leaderboardSwitches');
  if (!table.size) table.set(0, { available: true, disabled: false, autoRefresh: 60, packPolls: 2 });
  return table.get(0)!;
}
