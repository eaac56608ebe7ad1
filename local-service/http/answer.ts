import { RoleId } from '#app/core/state/codes';
import { type Context } from 'hono';
import { type Call, type Handler, FileReply, Refusal, SignedIn, checkAccess } from '#local/http/calls';
import { type Sessions } from '#local/http/sessions';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** Puts together all that the function behind a call needs. */
async function callOf(context: Context, world: World, sessions: Sessions, body: unknown): Promise<Call> {
  let refusal = new Refusal(401, { error: 'notSignedIn' });
  // An old token must not keep anybody from calls that are open to all, above all from signing in again.
  const token = await sessions.read(context.req.header('authorization')).catch((failure: Refusal) => {
    refusal = failure;
    return undefined;
  });
  const user = token && world.users.get(token.sub);
  // Whoever is deleted is signed out on every device.
  const claims = user?.deleted ? undefined : token;
  const call: Call = {
    world,
    body,
    params: context.req.param() as Record<string, string>,
    query: context.req.query(),
    headers: context.req.header(),
    origin: new URL(context.req.url).origin,
    get claims() {
      if (!claims) throw refusal;
      return claims;
    },
    async readToken(token) {
      const read = await sessions.read(`Bearer ${token}`);
      if (!read) throw refusal;
      return read;
    },
    get me() {
      if (!claims || !user) throw refusal;
      return user;
    },
    get org() {
      return world.orgs.get(call.claims.oid)!;
    },
    orgOf(id) {
      const org = world.orgs.get(Number(id));
      const own = org && (org.id === call.org.id || org.trustId === call.org.id || call.me.staff);
      if (!own) throw new Refusal(403, { error: 'notAllowed' });
      return org;
    },
    userOf(id) {
      const user: User | undefined = world.users.get(Number(id));
      if (user && user.id === call.me.id) return user;
      if (call.me.role === RoleId.Student) throw new Refusal(403, { error: 'notAllowed' });
      if (!user) throw new Refusal(404, { error: 'userNotFound' });
      call.orgOf(user.orgId);
      return user;
    },
    bandOf(id) {
      const band = world.bands.get(Number(id));
      if (!band || band.deleted) throw new Refusal(404, { error: 'invalidId' });
      if (!call.me.bandIds.includes(band.id)) call.orgOf(band.orgId);
      return band;
    },
    token: (user, extra) => sessions.issue(user, extra),
  };
  return call;
}

async function run(handler: Handler, call: Call): Promise<unknown> {
  checkAccess(handler, call);
  return handler(call as Call<never>);
}

/** Answers a REST call: the function's value as JSON, a file as it is. */
export async function answerRest(context: Context, handler: Handler, world: World, sessions: Sessions) {
  const text = await context.req.text();
  const call = await callOf(context, world, sessions, text ? JSON.parse(text) : {});
  const value = await run(handler, call);
  if (value instanceof FileReply) return file(value);
  return context.json(value ?? null);
}

/**
 * Answers a legacy call in its envelope. Without a valid session the reply has no `data`, which makes the client end
 * its own; an expired one says so; a refusal becomes the `error` of `data`.
 */
export async function answerLegacy(context: Context, handler: Handler, world: World, sessions: Sessions) {
  const envelope = JSON.parse((await context.req.text()) || '{}') as { b?: unknown; func?: string };
  try {
    const call = await callOf(context, world, sessions, envelope.func ? envelope : (envelope.b ?? {}));
    const data = await run(handler, call);
    if (data instanceof FileReply) return file(data);
    if (data instanceof SignedIn) return context.json({ data: data.data, jwtToken: data.token });
    return context.json({ data: data ?? null, ...(await renewed(call, sessions)) });
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure;
    if (failure.status >= 500) return context.json(failure.body, failure.status);
    const code = String(failure.body['error']);
    if (code === 'expired') return context.json({ data: { expired: true } });
    return context.json(['notSignedIn', 'invalidToken'].includes(code) ? {} : { data: failure.body });
  }
}

/** The renewed token that a reply carries once a session is half over. */
async function renewed(call: Call, sessions: Sessions): Promise<{ jwtToken?: string }> {
  if (!call.headers['authorization'] || !sessions.isAgeing(call.claims)) return {};
  const { iat: _iat, exp: _exp, ...claims } = call.claims;
  return { jwtToken: await sessions.issue(call.me, claims) };
}

function file({ content, type }: FileReply): Response {
  return new Response(content as BodyInit, { headers: { 'content-type': type } });
}
