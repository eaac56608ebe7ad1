import { type Calls } from '#local/http/calls';

export const liveResults: Calls = {
  /** The players of a live game that is over, with their scores. */
  'GET games/results/:type/:gameId': ({ world, params }) => [
    ...(world.stages.get(`${params['type']}/${params['gameId']}`)?.values() ?? []),
  ],
  /** The client's connection test asks for the base itself. */
  'GET ': () => ({ ok: true }),
};
