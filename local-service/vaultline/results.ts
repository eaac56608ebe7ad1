import { type Calls } from '#local/http/calls';

export const liveResults: Calls = {
  /** The final roster of a live game. */
  'GET games/results/:type/:gameId': ({ world, params }) => [
    ...(world.stages.get(`${params['type']}/${params['gameId']}`)?.values() ?? []),
  ],
  'GET ': () => ({ ok: true }),
};
