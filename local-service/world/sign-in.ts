import { RoleId } from '#app/core/state/codes';
import { type Call, Refusal } from '#local/http/calls';
import { type Org, type User } from '#local/world/records';
import { type World } from '#local/world/world';

export interface SignIn {
  readonly userId: number;
  /** Unix seconds. */
  readonly ts: number;
  readonly appType: string;
  readonly osVersion: string;
  readonly ipAddress: string;
}

/** Every sign-in since the service was started, by an id of its own. */
export const signIns = (world: World): Map<number, SignIn> => world.table<SignIn>('signIns');

const triesBeforeLock = 8;
const warnFrom = 4;
const day = 86_400_000;

/**
 * Checks a password or PIN, and the rules that may keep its owner out.
 * @param mismatch the refusal, which is the same for a wrong password and for an unknown name
 */
export function checkSecret(
  world: World,
  user: User | undefined,
  secret: string | undefined,
  kind: 'pw' | 'pin',
  mismatch: 'emailOrPasswordTeacher' | 'emailOrPasswordStudent' = 'emailOrPasswordTeacher',
): User {
  if (!secret) throw new Refusal(400, { error: 'noPassword' });
  if (!user) throw new Refusal(401, { error: mismatch });
  if (user.lockedUntil > world.now()) throw locked(user);
  if (secret !== (kind === 'pin' ? user.pin : user.password)) {
    user.failedSignIns++;
    const attemptsRemaining = triesBeforeLock - user.failedSignIns;
    if (attemptsRemaining <= 0) {
      user.failedSignIns = 0;
      user.lockedUntil = world.now() + day;
      throw locked(user);
    }
    throw new Refusal(
      401,
      attemptsRemaining <= warnFrom ? { error: 'failedAuthLimitApproaching', attemptsRemaining } : { error: mismatch },
    );
  }
  user.failedSignIns = 0;
  if (user.role !== RoleId.Student) return user;
  if (!user.access.qlvo) throw new Refusal(403, { error: 'accessSuspended' });
  const org = world.orgs.get(user.orgId)!;
  if (openHours(world, org) === 'closed') {
    const { startTime, endTime } = org.curfew!;
    throw new Refusal(403, { error: 'outsideCurfew', errorData: { startTime, endTime } });
  }
  return user;
}

function locked(user: User): Refusal {
  const error = user.role === RoleId.Student ? 'lockedStudentAccount' : 'lockedTeacherAccount';
  return new Refusal(403, { error, title: 'lockedAccountTitle' });
}

/** What a school's opening hours add to a session, so that pupils are signed out when they end. */
function openHours(world: World, org: Org): { curfewExpiryTs: number } | 'closed' | undefined {
  if (!org.curfew?.active) return undefined;
  const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));
  const clock = new Date(world.now()).toLocaleTimeString('en-GB', { timeZone: org.timezone });
  const now = minutes(clock);
  const start = minutes(org.curfew.startTime);
  const length = (minutes(org.curfew.endTime) - start + 1440) % 1440;
  const passed = (now - start + 1440) % 1440;
  if (passed >= length) return 'closed';
  return { curfewExpiryTs: world.now() + (length - passed) * 60_000 };
}

/** Notes the sign-in and issues its token. */
export function startSession(call: Call, user: User): Promise<string> {
  const did = call.headers['dv-client-id'] ?? call.headers['dv_client_id'] ?? '';
  user.device = did;
  user.lastseen = call.world.seconds();
  signIns(call.world).set(call.world.nextId(), {
    userId: user.id,
    ts: user.lastseen,
    appType: call.headers['dv-app-type'] || 'webApp',
    osVersion: call.headers['dv-os-version'] ?? '',
    ipAddress: '127.0.0.1',
  });
  const curfew = user.role === RoleId.Student ? openHours(call.world, call.world.orgs.get(user.orgId)!) : undefined;
  return call.token(user, { did, ...(typeof curfew === 'object' && curfew) });
}
