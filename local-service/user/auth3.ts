/*
 * Answers the sign-in and session calls. The sign-in handlers find a user by e-mail address, name,
 * key or outside service, check the secret where one is given, and mostly end in `signedIn`, which
 * opens the session and shapes the answer. Two pieces of state outlive a call: the user's
 * `device`, which token refresh and the heartbeat both claim and compare, and `world.connections`,
 * which maps an outside identity beginning with `service/` to a user id. The connect calls fill
 * that map, and the service's DELETE call takes the user's own entries out again.
 */
import { OrgKind, RoleId } from '#app/core/state/codes';
import { type Call, type Calls, type Handler, Refusal, open } from '#local/http/calls';
import { userByEmail, userByName } from '#local/world/find';
import { userOfKey } from '#local/world/mail';
import { newTeacher, signInFromOutside, takeConnection } from '#local/world/outside-sign-in';
import { type User } from '#local/world/records';
import { checkSecret, startSession } from '#local/world/sign-in';
import { loginSummary } from '#local/world/summary';

/** Every so many seconds the client asks whether its device still holds the pupil's session. */
export const beat = 30;

/**
 * The common end of the sign-ins by password, key and new connection. The summary is added only
 * for the exact query text "true"; with "1" or nothing, the answer holds the token alone.
 */
async function signedIn(call: Call, user: User) {
  const jwt = await startSession(call, user);
  return call.query['includeSummary'] === 'true' ? loginSummary(call.world, user, jwt) : { jwt };
}

/**
 * Whether two ids are of the same device. Only the first half of an id stays the same when the client is started again.
 */
function sameDevice(one: string, other: string): boolean {
  // An id is base64 text whose decoded form has parts joined by hyphens, and only the part before
  // the first hyphen is compared. Ids that decode to "ab-1" and "ab-2" both give "ab", so they
  // count as one device.
  const half = (id: string) => Buffer.from(id, 'base64').toString().split('-')[0];
  return half(one) === half(other);
}

const fromOutside = (service: string): Handler =>
  open((call: Call<{ token: string }>) => signInFromOutside(call, service, call.body.token));

/**
 * Serves both the key and the magic-link routes. The key alone names the user, so no secret is
 * checked here.
 */
const withKey = open((call: Call) => {
  const user = userOfKey(call, call.params['key']);
  if (!user) throw new Refusal(401, { error: 'linkExpired' });
  return signedIn(call, user);
});

export const auth3: Calls = {
  'POST auth3/email': open((call: Call<{ email: string; password: string }>) => {
    const user = userByEmail(call.world, call.body.email, call.body.password);
    return signedIn(call, checkSecret(call.world, user, call.body.password, 'pw'));
  }),

  'POST auth3/un/:kind/:orgType/:orgId': open((call: Call<{ username: string; password: string }>) => {
    const { world, params, body } = call;
    const id = Number(params['orgId']);
    // The id may belong to an organisation in use or to an entry in the list of schools; the 404
    // comes only when neither has it.
    if (!world.orgs.has(id) && !world.schools.some((school) => school.id === id)) {
      throw new Refusal(404, { error: 'orgNotFound' });
    }
    const user = userByName(world, id, body.username);
    // Any kind other than "pin" in the address is treated as a password.
    const kind = params['kind'] === 'pin' ? 'pin' : 'pw';
    return signedIn(call, checkSecret(world, user, body.password, kind, 'emailOrPasswordStudent'));
  }),

  'GET auth3/token/refresh': async (call) => {
    // The old issue and expiry times are taken out, so that they are not carried over into the
    // claims of the new token.
    const { iat: _iat, exp: _exp, ...claims } = call.claims;
    const device = call.headers['dv-client-id'];
    // A session that was opened without a device, as in a journey, belongs to the first device that uses it.
    if (device && (!call.me.device || sameDevice(device, call.me.device))) call.me.device = device;
    const jwt = await call.token(call.me, claims);
    return call.query['includeSummary'] === 'true' ? loginSummary(call.world, call.me, jwt, call.org) : { jwt };
  },

  'GET auth3/hb': ({ me, headers, org }) => {
    // Only a school's pupils are held to one device.
    if (me.role !== RoleId.Student || org.type === OrgKind.Family || org.type === OrgKind.Tutor)
      throw new Refusal(401, { error: 'notAllowed' });
    // The first heartbeat claims the session if no device holds it. A caller on the same device
    // gets its own id back, even if the second half has changed; another device gets the holder's
    // id, and that difference tells it that the session is held elsewhere.
    const device = headers['dv-client-id'] ?? '';
    me.device ||= device;
    return { hb: beat, did: sameDevice(device, me.device) ? device : me.device };
  },

  'POST auth3/logout': ({ me, world }) => {
    me.lastseen = world.seconds();
    return { ok: true };
  },

  'POST auth3/key/:key': withKey,
  'POST auth3/magic-link/:key': withKey,

  'DELETE auth3/locked/:key': open((call: Call) => {
    const user = userOfKey(call, call.params['key']);
    if (!user) throw new Refusal(401, { error: 'linkExpired' });
    user.lockedUntil = 0;
    return { ok: true };
  }),

  'GET auth3/redirectUri/mylogin': open(({ query, origin }: Call) => {
    const back = encodeURIComponent(`${query['domain']}/auth/oauth/mylogin`);
    return { uri: `${origin}/account/sign-in/mylogin?redirect_uri=${back}` };
  }),
  'POST auth3/token/google': fromOutside('google'),
  'POST auth3/token/amazon': fromOutside('amazon'),
  'POST auth3/token/ms': fromOutside('ms'),
  'POST auth3/token/apple': fromOutside('apple'),
  'POST auth3/token/classLink': fromOutside('classlink'),
  'POST auth3/token/myLogin': fromOutside('mylogin'),

  'POST auth3/service/:service/connect/email': open(
    (call: Call<{ email: string; password: string; token: string }>) => {
      // The password is checked before `takeConnection` runs, so a refusal here leaves the outside
      // token untouched and nothing connected.
      const user = checkSecret(call.world, userByEmail(call.world, call.body.email), call.body.password, 'pw');
      call.world.connections.set(takeConnection(call, call.params['service'], call.body.token), user.id);
      return signedIn(call, user);
    },
  ),
  'POST auth3/service/:service/connect/new/teacher': open((call: Call<{ token: string }>) => {
    const known = takeConnection(call, call.params['service'], call.body.token);
    const user = newTeacher(call.world, known);
    call.world.connections.set(known, user.id);
    return signedIn(call, user);
  }),
  'PATCH auth3/service/:service/connect': (call: Call<{ token: string }>) => {
    call.world.connections.set(takeConnection(call, call.params['service'], call.body.token), call.me.id);
    return { ok: true };
  },
  'DELETE auth3/service/:service': ({ world, me, params }) => {
    // The slash in the prefix keeps a service from matching a longer name that begins the same
    // way. A Map allows the current entry to be deleted while it is being walked.
    for (const [known, userId] of world.connections) {
      if (userId === me.id && known.startsWith(`${params['service']}/`)) world.connections.delete(known);
    }
    return { ok: true };
  },
  'GET auth3/connectedServices': ({ world, me }) =>
    [...world.connections].filter(([, userId]) => userId === me.id).map(([known]) => ({ id: known.split('/')[0] })),
};
