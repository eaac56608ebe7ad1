import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, open } from '#local/http/calls';
import { checkSecret, startSession } from '#local/world/sign-in';
import { loginSummary } from '#local/world/summary';
import { type User } from '#local/world/records';
import { userByEmail, userByName } from '#local/world/find';

const beat = 30;

async function signedIn(call: Call, user: User) {
  const jwt = await startSession(call, user);
  return call.query['includeSummary'] === 'true' ? loginSummary(call.world, user, jwt) : { jwt };
}

/** A device's id changes at every start; its first half stays. */
function sameDevice(one: string, other: string): boolean {
  const half = (id: string) => Buffer.from(id, 'base64').toString().split('-')[0];
  return half(one) === half(other);
}

export const auth3: Calls = {
  'POST auth3/email': open((call: Call<{ email: string; password: string }>) => {
    const user = userByEmail(call.world, call.body.email);
    return signedIn(call, checkSecret(call.world, user, call.body.password, 'pw'));
  }),

  'POST auth3/un/:kind/:orgType/:orgId': open((call: Call<{ username: string; password: string }>) => {
    const org = call.world.orgs.get(Number(call.params['orgId']));
    if (!org) throw new Refusal(404, { error: 'orgNotFound' });
    const user = userByName(call.world, org.id, call.body.username);
    return signedIn(
      call,
      checkSecret(call.world, user, call.body.password, call.params['kind'] === 'pin' ? 'pin' : 'pw'),
    );
  }),

  'GET auth3/token/refresh': async (call) => {
    const { iat: _iat, exp: _exp, ...claims } = call.claims;
    const device = call.headers['dv-client-id'];
    if (device && sameDevice(device, call.me.device)) call.me.device = device;
    const jwt = await call.token(call.me, claims);
    return call.query['includeSummary'] === 'true' ? loginSummary(call.world, call.me, jwt) : { jwt };
  },

  'GET auth3/hb': ({ me, headers }) => {
    const device = headers['dv-client-id'] ?? '';
    return { hb: beat, did: me.role === RoleId.Student && !sameDevice(device, me.device) ? me.device : device };
  },

  'POST auth3/logout': ({ me }) => {
    me.lastseen = Math.floor(Date.now() / 1000);
    return { ok: true };
  },
};
