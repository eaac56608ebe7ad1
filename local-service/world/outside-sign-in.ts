import { randomBytes } from 'node:crypto';
import { RoleId } from '#app/core/state/codes';
import { type Call, localOrigin, Refusal } from '#local/http/calls';
import { demoOrg } from '#local/demo/builders';
import { userByEmail } from '#local/world/find';
import { addUser } from '#local/world/people';
import { page } from '#local/world/mail';
import { type User } from '#local/world/records';
import { startSession } from '#local/world/sign-in';
import { loginSummary } from '#local/world/summary';
import { type World } from '#local/world/world';

const services: Readonly<Record<string, string>> = {
  mylogin: 'MyLogin',
  classlink: 'ClassLink',
  google: 'Google',
  ms: 'Microsoft',
  apple: 'Apple',
  amazon: 'Amazon',
};

interface Identity {
  readonly who: string;
  readonly email: string;
  readonly name: string;
  /** Pupils are found by their user name. */
  readonly username?: string;
  /** Connected from the start. */
  readonly connected?: boolean;
  readonly school?: string;
  readonly expired?: boolean;
  /** A pupil whose teacher has still to import the class. */
  readonly notImported?: boolean;
}

/** People who are known to every outside sign-in service here. */
const identities: Readonly<Record<string, Identity>> = {
  pupil: { who: 'a pupil', name: 'Mila Tarn', email: '', username: 'mila.tarn', connected: true },
  teacher: { who: 'a teacher', name: 'Hazel Bright', email: 'teacher@larkhill.example', connected: true },
  colleague: { who: 'a teacher who is not connected yet', name: 'Jonas Reed', email: 'reed@larkhill.example' },
  newcomer: { who: 'a teacher without an account', name: 'Wanda Newcombe', email: 'newcombe@larkhill.example' },
  stranger: {
    who: 'a teacher of a school that is not connected',
    name: 'Otis Far',
    email: 'far@elsewhere.example',
    school: 'Elsewhere School',
  },
  unknown: { who: 'a pupil whom no teacher has imported', name: 'Nico Lund', email: '', notImported: true },
  late: { who: 'somebody whose sign-in has expired', name: 'Ina Late', email: '', expired: true },
};

const descriptor = (service: string) => ({ id: service, service, name: services[service], iconUrl: service });

/** The page on which one chooses who signs in. It leads back to the client with a code that works once. */
export function chooserPage({ world, params, query }: Call): string {
  const service = params['service'];
  const title = services[service];
  const back = query['redirect_uri'];
  if (!title || !URL.canParse(back) || !localOrigin.test(new URL(back).origin)) {
    throw new Refusal(400, { error: 'invalidData' });
  }
  const links = Object.entries(identities).map(([id, { name, who }]) => {
    const code = randomBytes(16).toString('hex');
    world.outsideCodes.set(code, `${service}/${id}`);
    const address = new URL(back);
    address.searchParams.set('code', code);
    address.searchParams.set('state', query['state'] ?? '');
    return `<li><a href="${address.href.replaceAll('&', '&amp;').replaceAll('"', '%22')}">${name}</a>, ${who}</li>`;
  });
  return page(`${title} on this machine`, `<p>Who signs in?</p><ul>${links.join('')}</ul>`);
}

/**
 * Signs in with the code of an outside service. Where that isn't possible, the answer says what is missing, as the
 * client's return page reads it.
 */
export async function signInFromOutside(call: Call, service: string, code: string) {
  const { world } = call;
  const known = world.outsideCodes.get(code);
  world.outsideCodes.delete(code);
  const identity = known?.startsWith(`${service}/`) ? identities[known.slice(service.length + 1)] : undefined;
  if (!identity || identity.expired) {
    throw new Refusal(401, { expiredToken: true, service: descriptor(service), general: 'This sign-in has expired.' });
  }
  const user = accountOf(world, known!, identity);
  if (!user) {
    const token = randomBytes(16).toString('hex');
    world.outsideCodes.set(token, known!);
    const userExists = userByEmail(world, identity.email) !== undefined;
    const ofTeacher = identity.school ? 'requiresConnection' : 'requiresTeacherConnection';
    throw new Refusal(401, {
      connectionError: identity.notImported ? 'studentWondeNotImported' : ofTeacher,
      data: {
        service: descriptor(service),
        token,
        orgName: identity.school ?? world.orgs.get(demoOrg.school)!.name,
        displayName: identity.name,
        email: identity.email,
        userExists,
      },
    });
  }
  const jwt = await startSession(call, user);
  return user.role === RoleId.Student ? { isStudent: true, token: jwt } : loginSummary(world, user, jwt);
}

/** The person for whom a connection token stands, by the outside service's name. A token works only once. */
export function takeConnection({ world }: Call, service: string, token: string): string {
  const known = world.outsideCodes.get(token);
  if (!known?.startsWith(`${service}/`)) throw new Refusal(401, { error: 'linkExpired' });
  world.outsideCodes.delete(token);
  return known;
}

/** Makes a teacher's account for somebody whom the outside service knows. */
export function newTeacher(world: World, known: string): User {
  const identity = identities[known.split('/')[1]!]!;
  const [firstName, lastName] = identity.name.split(' ') as [string, string];
  return addUser(world, { role: RoleId.Teacher, orgId: demoOrg.school, firstName, lastName, email: identity.email });
}

function accountOf(world: World, known: string, identity: Identity): User | undefined {
  const connected = world.connections.get(known);
  if (connected) return world.users.get(connected);
  if (!identity.connected) return undefined;
  return identity.username
    ? world.usersOf(demoOrg.school).find(({ username }) => username === identity.username)
    : userByEmail(world, identity.email);
}
