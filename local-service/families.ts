import { account } from '#local/account/account';
import { cogwick, cogwickAuth } from '#local/cogwick/cogwick';
import { content } from '#local/content/content';
import { type Calls } from '#local/http/calls';
import { legacyAudio } from '#local/legacy/play/audio';
import { legacyAuth } from '#local/legacy/auth';
import { legacyAutoSchedule } from '#local/legacy/play/auto-schedule';
import { legacyBand } from '#local/legacy/band';
import { legacyClassStats } from '#local/legacy/stats/class-stats';
import { legacyGame } from '#local/legacy/play/game';
import { legacyGig } from '#local/legacy/play/gig';
import { legacyLog } from '#local/legacy/log';
import { legacyOrg } from '#local/legacy/org';
import { request2 } from '#local/legacy/request2';
import { legacySession, sessionCounts } from '#local/legacy/play/session';
import { legacyOrgStats, nearbySchools } from '#local/legacy/stats/org-stats';
import { legacyTime } from '#local/legacy/time';
import { legacyUser } from '#local/legacy/user';
import { legacyUserStats } from '#local/legacy/stats/user-stats';
import { legacyUsers } from '#local/legacy/users';
import { legacyViru } from '#local/legacy/viru';
import { legacyVorlslams } from '#local/legacy/play/vorlslams';
import { legacyWeb } from '#local/legacy/web';
import { auth } from '#local/user/auth';
import { auth3 } from '#local/user/auth3';
import { bands } from '#local/user/bands';
import { competitions } from '#local/user/play/competitions';
import { family, legacyFamily } from '#local/user/family';
import { game } from '#local/user/play/game';
import { messages } from '#local/user/messages';
import { orgSearch } from '#local/user/org-search';
import { legacyMtc, mtc } from '#local/user/play/mtc';
import { orgs } from '#local/user/orgs';
import { profiles } from '#local/user/profiles';
import { pupils } from '#local/user/pupils';
import { settings } from '#local/user/settings';
import { statistics } from '#local/user/statistics';
import { shop } from '#local/user/play/shop';
import { time } from '#local/user/time';
import { totv } from '#local/user/play/totv';
import { liveResults } from '#local/vaultline/results';

/** Every family of calls, under the path that the client finds it at. A new family needs a line here. */

/** `'GET path/:parameter'` */
export const restFamilies: Readonly<Record<string, readonly Calls[]>> = {
  user: [
    auth,
    auth3,
    bands,
    competitions,
    family,
    game,
    messages,
    mtc,
    nearbySchools,
    orgs,
    orgSearch,
    profiles,
    pupils,
    sessionCounts,
    settings,
    shop,
    statistics,
    time,
    totv,
  ],
  account: [account],
  legacy: [legacyWeb],
  content: [content],
  vaultline: [liveResults],
  cogwick: [cogwick],
  'cogwick-auth': [cogwickAuth],
};

/** `'Namespace/function'`; calls of the older request form stand under `request2/function` */
export const legacyFamilies: readonly Calls[] = [
  legacyAudio,
  legacyAuth,
  legacyAutoSchedule,
  legacyBand,
  legacyClassStats,
  legacyFamily,
  legacyGame,
  legacyGig,
  legacyLog,
  legacyMtc,
  legacyOrg,
  legacyOrgStats,
  legacySession,
  legacyTime,
  legacyUser,
  legacyUserStats,
  legacyUsers,
  legacyViru,
  legacyVorlslams,
  request2,
];
