/*
 * Signs people in by password, key or outside code, and moves a session to another organisation.
 * Handlers that start or change a session return a `SignedIn`, whose token `answerLegacy` sends as
 * `jwtToken` beside `data`. Those wrapped in `open` run without a session, and the unmarked ones
 * need somebody signed in.
 */
import { type Call, type Calls, Refusal, SignedIn, open, staff } from '#local/http/calls';
import { type Credentials, forgottenPassword, signInByName } from '#local/user/auth';
import { userOfKey } from '#local/world/mail';
import { signInFromOutside } from '#local/world/outside-sign-in';
import { checkSecret, startSession } from '#local/world/sign-in';
import { legacyLogin } from '#local/world/summary';
import { userByEmail } from '#local/world/find';

export const legacyAuth: Calls = {
  'Auth/login': open(async (call: Call<Credentials>) => {
    const { token, user, org } = await signInByName(call, call.body);
    return new SignedIn({ user, organisation: org, config: { servers: { f: 'vaultline' } } }, token);
  }),
  'Auth/loginWithKey': open(async (call: Call<{ key: string }>) => {
    const user = userOfKey(call, call.body.key);
    if (!user) throw new Refusal(403, { error: 'linkExpired' });
    return new SignedIn(legacyLogin(call.world, user), await startSession(call, user));
  }),
  'Auth/loginInfoConfig': ({ world, me }) => legacyLogin(world, me),
  /**
   * Changes the organisation of the session. It also serves a pupil who has just changed schools, whose session still
   * names the old one.
   */
  'Auth/switchOrg': async (call: Call<{ orgId: number }>) => {
    const { world, me, body, claims } = call;
    // The user's own organisation bypasses `orgOf`, which compares with the session's. After a
    // move from school 5 to school 9 the claims still say 5, so `orgOf(9)` would refuse the pupil.
    const org = Number(body.orgId) === me.orgId ? world.orgs.get(me.orgId)! : call.orgOf(body.orgId);
    const login = legacyLogin(world, me, org);
    const { organisation } = login;
    // A token carries only the claims passed here besides those that `issue` sets itself, so the
    // device has to be handed on.
    return new SignedIn({ organisation, login }, await call.token(me, { oid: org.id, did: claims.did }));
  },
  'Auth/forgottenPw': open(forgottenPassword),
  'Auth/resetPw': open(async (call: Call<{ key: string; password: string }>) => {
    const { key, password } = call.body;
    const user = userOfKey(call, key);
    if (!user) throw new Refusal(403, { error: 'linkExpired' });
    call.world.keys.delete(key);
    // Lifting the lock along with the new password lets somebody in who was locked out after
    // failed sign-ins.
    Object.assign(user, { password, needsPw: false, lockedUntil: 0, failedSignIns: 0 });
    return new SignedIn({ login: legacyLogin(call.world, user) }, await startSession(call, user));
  }),

  /** Staff type their password again to get into the staff area. */
  'Admin/login': staff(async (call: Call<{ val: string }>) => {
    const user = checkSecret(call.world, userByEmail(call.world, call.me.email), call.body.val, 'pw');
    return new SignedIn({ ok: true }, await startSession(call, user));
  }),

  'WondeSSO/login': open(async (call: Call<{ code: string }>) => {
    try {
      const reply = await signInFromOutside(call, 'mylogin', call.body.code);
      return new SignedIn({ ok: true }, 'token' in reply ? reply.token : reply.jwt);
    } catch (failure) {
      // Only refusals turn into `userNotFound`, whatever their own code was; other failures go on
      // unchanged.
      if (!(failure instanceof Refusal)) throw failure;
      // The client shows these details in its message.
      throw new Refusal(403, { error: 'userNotFound', userDetails: call.body.code.slice(0, 8) });
    }
  }),
};
