import { processingPauseDefaults } from '#app/core/state/constants';
import { type Calls } from '#local/http/calls';

export const processingPause: Calls = {
  /** Off here: the leaderboards of the demo school are live at any time of day. */
  'GET processing-pause': () => ({ ...processingPauseDefaults, enabled: false }),
};
