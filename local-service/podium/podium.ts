import { type Call, type Calls, open } from '#local/http/calls';
import { leaderboardCalls } from '#local/tournaments/leaderboards';
import { type Switches, switches } from '#local/tournaments/switches';

/** The calls of the leaderboard API. */
export const podium: Calls = {
  'GET status': open(({ world }: Call) => ({ available: switches(world).available })),
  /** Lets journeys and tests change how the leaderboards behave. */
  'POST control': open(({ world, body }: Call<Partial<Switches>>) => Object.assign(switches(world), body)),
  ...leaderboardCalls,
};
