/*
 * Builds a fresh world and fills it with fixed organisations and one user for each demo account.
 * The organisations go in first, because an account names its organisation and is matched to it by
 * that name. The kind of the account then decides the role, and whether its name and secret serve
 * as user name and pin or as e-mail address and password.
 */
import { demoAccounts } from '#local/world/accounts';
import { Role, type Org, type OrgKind, type User } from '#local/world/records';
import { World } from '#local/world/world';

/**
 * Accounts refer to these by `name`, so a name changed here has to change in the accounts too.
 */
const organisations: readonly (Pick<Org, 'id' | 'name' | 'postcode'> & { type: OrgKind; type_of_school: number })[] = [
  { id: 101, name: 'Larkhill Primary School', type: 's', type_of_school: 1, postcode: 'LH1 4QT' },
  { id: 110, name: 'Fenwater Learning Trust', type: 'r', type_of_school: 8, postcode: 'FW2 8AA' },
  { id: 201, name: 'Osterley family', type: 'f', type_of_school: 3, postcode: 'OS3 1BD' },
  { id: 301, name: 'Quickstep Tutoring', type: 't', type_of_school: 7, postcode: 'QS9 6LM' },
  { id: 1, name: 'Quilvo', type: 's', type_of_school: 8, postcode: 'QL1 1QL' },
];

/**
 * Accounts of exactly these kinds become pupils; a kind that merely contains one of the words
 * doesn't count.
 */
const pupilKinds: readonly string[] = ['pupil', 'child', 'tutee'];

/** The demo world as it stands at every start. */
export function createWorld(): World {
  const world = new World();
  for (const org of organisations) {
    world.orgs.set(org.id, {
      ...org,
      timezone: 'Europe/London',
      country: 'United Kingdom',
      region: 'Fenshire',
      urn: String(100_000 + org.id),
      curfew: null,
      trustId: org.id === 101 ? 110 : null,
      products: { qlvo: true, cogwick: false, mtc: org.id === 101 },
      features: [],
    });
  }
  demoAccounts.forEach((account, index) => {
    const org = [...world.orgs.values()].find(({ name }) => name === account.organisation)!;
    const learner = pupilKinds.includes(account.kind);
    const [first, last] = account.name.split(/[.@]/);
    const user: User = {
      id: 1001 + index,
      orgId: org.id,
      role: learner ? Role.Student : account.kind.includes('teacher') ? Role.Teacher : Role.Admin,
      firstName: capital(first!),
      lastName: capital(last!),
      username: learner ? account.name : '',
      email: learner ? '' : account.name,
      password: learner ? 'Guitar12' : account.secret,
      pin: learner ? account.secret : '',
      staff: account.kind === 'service staff',
      needsPw: false,
      bandIds: [],
      favouriteBandIds: [],
      coins: 2400,
      totalCoins: 8200,
      vorlspeed: learner ? 3.4 : null,
      basespeed: learner ? 5.1 : null,
      avatar: '',
      vorlname: learner ? `${capital(first!)} Starbeam` : '',
      settings: {},
      promoSettings: {},
      activeTables: [2, 5, 10],
      lastseen: Math.floor(world.now() / 1000) - 86_400,
      anonymise: false,
      failedSignIns: 0,
      lockedUntil: 0,
      device: '',
    };
    world.users.set(user.id, user);
  });
  return world;
}

/**
 * The word needs at least one character, since its first is read without a check.
 */
function capital(word: string): string {
  return word[0]!.toUpperCase() + word.slice(1);
}
