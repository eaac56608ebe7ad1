import { type Call, type Calls, type Handler, open } from '#local/http/calls';
import { userByEmail, userByName } from '#local/world/find';
import { sendLink } from '#local/world/mail';
import { signInFromOutside } from '#local/world/outside-sign-in';
import { checkSecret, startSession } from '#local/world/sign-in';
import { legacyLogin } from '#local/world/summary';

export interface Credentials {
  username?: string;
  email?: string;
  password?: string;
  pin?: string;
  orgId?: number | string;
}

/** The older sign-in by name or e-mail address, with a password or a PIN. */
export async function signInByName(call: Call, { username, email, password, pin, orgId }: Credentials) {
  const byName = username && orgId ? userByName(call.world, Number(orgId), username) : undefined;
  const user = byName ?? userByEmail(call.world, email || username, password);
  const checked = checkSecret(
    call.world,
    user,
    password || pin,
    password ? 'pw' : 'pin',
    orgId ? 'emailOrPasswordStudent' : undefined,
  );
  const token = await startSession(call, checked);
  const { user: record, organisation } = legacyLogin(call.world, checked);
  return { token, jwt: token, user: record, org: organisation };
}

/** Answers the same whether the address is known or not, so that nobody can try addresses out. */
export function forgottenPassword(call: Call<{ email: string }>) {
  const user = userByEmail(call.world, call.body.email);
  if (user) sendLink(call, user, 'Choose a new password', 'You asked for a new password. The link works for one hour.');
  return { ok: true };
}

const outside = (service: string): Handler =>
  open((call: Call<{ token: string }>) => signInFromOutside(call, service, call.body.token));

export const auth: Calls = {
  'POST auth/login': open((call: Call<Credentials>) => signInByName(call, call.body)),
  'POST auth/forgottenPassword': open(forgottenPassword),
  'POST auth/googleLogin': outside('google'),
  'POST auth/amazonLogin': outside('amazon'),
  'POST auth/msLogin': outside('ms'),
  'POST auth/appleLogin': outside('apple'),
  /** The client's connection test asks whether a POST gets through. */
  'POST auth/suk': open(() => ({ ok: true })),
};
