import { account } from '#local/account/account';
import { content } from '#local/content/content';
import { type Calls } from '#local/http/calls';
import { legacyAuth } from '#local/legacy/auth';
import { legacyClassStats } from '#local/legacy/class-stats';
import { legacyGame } from '#local/legacy/game';
import { legacyGig } from '#local/legacy/gig';
import { legacyLog } from '#local/legacy/log';
import { legacySetup } from '#local/legacy/setup';
import { legacyTime } from '#local/legacy/time';
import { legacyUserStats } from '#local/legacy/user-stats';
import { legacyVorlslams } from '#local/legacy/vorlslams';
import { legacyWeb } from '#local/legacy/web';
import { auth } from '#local/user/auth';
import { auth3 } from '#local/user/auth3';
import { competitions } from '#local/user/competitions';
import { game } from '#local/user/game';
import { messages } from '#local/user/messages';
import { orgSearch } from '#local/user/org-search';
import { processingPause } from '#local/user/processing-pause';
import { profiles } from '#local/user/profiles';
import { settings } from '#local/user/settings';
import { statistics } from '#local/user/statistics';
import { shop } from '#local/user/shop';
import { time } from '#local/user/time';
import { trusts } from '#local/user/trusts';
import { liveResults } from '#local/vaultline/results';

/** Every family of calls, under the path that the client finds it at. A new family needs a line here. */

/** `'GET path/:parameter'` */
export const restFamilies: Readonly<Record<string, readonly Calls[]>> = {
  user: [
    auth,
    auth3,
    competitions,
    game,
    messages,
    orgSearch,
    processingPause,
    profiles,
    settings,
    shop,
    statistics,
    time,
    trusts,
  ],
  account: [account],
  legacy: [legacyWeb],
  content: [content],
  vaultline: [liveResults],
};

/** `'Namespace/function'`; calls of the older request form stand under `request2/function` */
export const legacyFamilies: readonly Calls[] = [
  legacyAuth,
  legacyClassStats,
  legacyGame,
  legacyGig,
  legacyLog,
  legacySetup,
  legacyTime,
  legacyUserStats,
  legacyVorlslams,
];
