import { type Calls } from '#local/http/calls';
import { heartbeat } from '#local/account/heartbeat';
import { legacyTime } from '#local/legacy/time';
import { auth3 } from '#local/user/auth3';
import { time } from '#local/user/time';

/** Every family of calls, under the path that the client finds it at. A new family needs a line here. */

/** `'GET path/:parameter'` */
export const restFamilies: Readonly<Record<string, readonly Calls[]>> = {
  user: [auth3, time],
  account: [heartbeat],
};

/** `'Namespace/function'`; calls of the older request form stand under `request2/function` */
export const legacyFamilies: readonly Calls[] = [legacyTime];
