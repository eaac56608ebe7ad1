/*
 * Answers the calls for signing in, for looking up accounts by email and for searching schools, as
 * a table from method and path to handler. The handlers read the shared `world` and the call's
 * query or body, and leave the work to the sign-in and search helpers. Only the heartbeat isn't
 * wrapped in `open`; it reads the caller from `me`.
 */
import { type Call, type Calls, htmlReply, open } from '#local/http/calls';
import { type Credentials, signInByName } from '#local/user/auth';
import { beat } from '#local/user/auth3';
import { schoolByUrn, searchOrgs } from '#local/user/org-search';
import { accountsOf } from '#local/world/find';
import { chooserPage } from '#local/world/outside-sign-in';

interface ShortCredentials {
  user?: string;
  pass?: string;
  pin?: string;
  oid?: number | string;
}

export const account: Calls = {
  'POST auth': open((call: Call<ShortCredentials>) => {
    // Renames the short fields so that both sign-in calls end in `signInByName`: `{ user: 'ann',
    // oid: 5 }` becomes `{ username: 'ann', orgId: 5 }`, with the password and pin undefined.
    const { user: username, pass: password, pin, oid: orgId } = call.body;
    return signInByName(call, { username, password, pin, orgId });
  }),
  'POST auth/login': open((call: Call<Credentials>) => signInByName(call, call.body)),
  // The older form of `auth3/hb`. No screen asks for it, and what `a` stands for isn't known.
  'POST auth/hb': ({ me, body }: Call<{ did: string }>) => ({ hb: beat, uid: me.id, did: body.did, a: 1 }),
  'POST auth/logout': open(() => ({ ok: true })),

  'GET userexists': open(({ world, query }: Call) => accountsOf(world, query['email']).map(({ orgId }) => orgId)),
  'GET userexistsFull': open(({ world, query }: Call) => {
    const accounts = accountsOf(world, query['email']);
    const orgs = accounts.map(({ orgId }) => ({ id: orgId, name: world.orgs.get(orgId)?.name }));
    // With no account for the email, `id` is undefined and `orgs` is empty; with several, `id` is
    // the first one's.
    return { id: accounts.at(0)?.id, email: query['email'], orgs };
  }),

  'GET orglist': open(({ world, query }: Call) =>
    searchOrgs(world, query['search'], 'school', Number(query['limit']) || 100),
  ),
  'POST orgsearch': open(({ world, body }: Call<{ search?: string }>) => searchOrgs(world, body.search, 'school')),
  'GET edubase': open(({ world, query }: Call) => searchOrgs(world, query['search'], 'register')),
  'GET edubase-detail': open(({ world, query }: Call) => schoolByUrn(world, query['urn'])),
  'GET org/countryDetail': open(({ world, query }: Call) => schoolByUrn(world, query['urn'])),

  'GET sign-in/:service': open((call: Call) => htmlReply(chooserPage(call))),
};
