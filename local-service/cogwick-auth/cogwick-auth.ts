/*
 * Exchanges a token for a new one of the user it names, bound to the same organisation; an unknown
 * user gets a 401.
 */
import { type Call, type Calls, Refusal, open } from '#local/http/calls';

export const cogwickAuth: Calls = {
  'POST auth/login-by-token': open(async (call: Call<{ token: string }>) => {
    const { sub, oid } = await call.readToken(call.body.token);
    const user = call.world.users.get(sub);
    if (!user) throw new Refusal(401, { error: 'notSignedIn' });
    return { data: { token: await call.token(user, { oid, orgId: oid }) } };
  }),
};
