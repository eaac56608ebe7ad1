import { type Call, type Calls, open } from '#local/http/calls';
import { leaderboardCalls } from '#local/tournaments/leaderboards';
import { type Switches, switches } from '#local/tournaments/switches';

/** The leaderboard API. */
export const podium: Calls = {
  'GET status': open(({ world }: Call) => ({ available: switches(world).available })),
  /** For journeys and tests. */
  'POST control': open(({ world, body }: Call<Partial<Switches>>) => Object.assign(switches(world), body)),
  ...leaderboardCalls,
};
