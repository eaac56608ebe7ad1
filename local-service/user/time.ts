/*
 * Tells clients the world's own time, in milliseconds or in seconds rounded down.
 */
import { type Calls, open } from '#local/http/calls';

export const time: Calls = {
  'GET time/milli': open(({ world }) => world.now()),
  'GET time/unixmilli': open(({ world }) => world.now()),
  'GET time/unix': open(({ world }) => Math.floor(world.now() / 1000)),
};
