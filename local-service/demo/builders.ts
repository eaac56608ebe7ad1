import { OrgKind, OrgType, ProductId, RoleId } from '#app/core/state/codes';
import { randomAvatar } from '#local/avatar/outfits';
import { BoltOnId, period, planFor, running, subscriptionsTo } from '#local/commerce/holdings';
import { boys, girls, inRegion, randomVorlname, regions, surnames } from '#local/demo/names';
import { Random } from '#local/demo/random';
import { playHistory, tableOrder } from '#local/play/games';
import { addUser } from '#local/world/people';
import { type Band, type BandType, type Org, type User } from '#local/world/records';
import { type World } from '#local/world/world';

export const demoOrg = { staff: 1, school: 101, secondSchool: 102, trust: 110, family: 201, tutor: 301 } as const;

/** Somebody of the demo world, by user name or e-mail address. */
export function person(world: World, name: string): User {
  const user = [...world.users.values()].find(({ username, email }) => username === name || email === name);
  if (!user) throw new Error(`The demo world has no ${name}`);
  return user;
}

export function bandNamed(world: World, name: string): Band {
  const band = [...world.bands.values()].find((band) => band.name === name);
  if (!band) throw new Error(`The demo world has no class ${name}`);
  return band;
}

/** Name and sign-in of a pupil with a demo account. The name follows from the user name: "mila.tarn" is Mila Tarn. */
export function knownPupil(username: string): Partial<User> {
  const [firstName, lastName] = username.split('.').map((word) => word[0]!.toUpperCase() + word.slice(1));
  return { username, firstName: firstName!, lastName: lastName!, password: 'Guitar12', pin: '1234' };
}

/**
 * Adds an organisation. Unless it names its subscriptions, it has its products for another 120 days, and a school has
 * both bolt-ons with them.
 */
export function addOrg(world: World, org: Pick<Org, 'id' | 'name'> & Partial<Org>): Org {
  const isDemoSchool = org.id === demoOrg.school;
  const { type = OrgKind.School, products = { qlvo: true, cogwick: isDemoSchool, mtc: isDemoSchool } } = org;
  const paid = () => ({ type: 'subscription' as const, ...period(world, -244, 120) });
  const services = [...(products.qlvo ? [ProductId.Qlvo] : []), ...(products.cogwick ? [ProductId.Cogwick] : [])];
  const seats = { [OrgKind.Family]: 3, [OrgKind.Tutor]: 10 }[type as string];
  const has = (service: ProductId) => running(world, subscriptionsTo(full, service)) !== undefined;
  const initials = org.name.slice(0, 2).toUpperCase();
  const hours: [string, string] = ['8:45', '15:15'];
  const full: Org = {
    type,
    type_of_school: OrgType.PRIMARY,
    timezone: 'Europe/London',
    country: 'United Kingdom',
    ...inRegion(regions[0]!),
    postcode: `${initials}1 4QT`,
    address1: `${org.id} Orchard Lane`,
    address2: '',
    town: org.name.split(' ')[0]!,
    phone_number: '01632 960101',
    urn: String(100_000 + org.id),
    curfew: null,
    ...schoolTerms(new Date(world.now())),
    schoolHours: { Mon: hours, Tue: hours, Wed: hours, Thu: hours, Fri: hours },
    startDay: 1,
    chart_settings: { showChart: 'yes', chartShowNames: 'vorl', gameNameFormat: 'vorl' },
    atmSwitchBack: false,
    trustId: null,
    subscriptions: services.map((service) => ({ ...paid(), service, planId: planFor(type, service), seats })),
    boltOns: type === OrgKind.School ? Object.values(BoltOnId).map((featureId) => ({ ...paid(), featureId })) : [],
    features: [],
    settings: {},
    ...org,
    products: {
      get qlvo() {
        return has(ProductId.Qlvo);
      },
      get cogwick() {
        return has(ProductId.Cogwick);
      },
      mtc: products.mtc,
    },
  };
  world.orgs.set(full.id, full);
  return full;
}

/** The three terms of the school year that today lies in, with a week of holidays in the middle of each. */
export function schoolTerms(today: Date) {
  const year = today.getUTCMonth() >= 8 ? today.getUTCFullYear() : today.getUTCFullYear() - 1;
  return {
    termNames: ['Autumn', 'Spring', 'Summer'],
    termDates: [`02-09-${year}`, `05-01-${year + 1}`, `13-04-${year + 1}`],
    termEndDates: [`19-12-${year}`, `27-03-${year + 1}`, `21-07-${year + 1}`],
    holidayDates: [`26-10-${year}`, `15-02-${year + 1}`, `25-05-${year + 1}`],
    holidayDatesEnd: [`30-10-${year}`, `19-02-${year + 1}`, `29-05-${year + 1}`],
  };
}

export function addBand(world: World, org: Org, name: string, type: BandType): Band {
  const id = 1000 + world.bands.size + 1;
  const band: Band = { id, orgId: org.id, name, type, tables: [2, 3, 4, 5, 8, 10], showChart: 'yes', shopLockEndTs: 0 };
  world.bands.set(id, band);
  return band;
}

/** The answers of one player of a Vorl Slam: one every two seconds, and nine in ten of them right. */
export const slamAnswers = (random: Random, most: number): string[] =>
  Array.from({ length: random.whole(12, most) }, (_, i) => `${i * 2 + 1}-${random.chance(0.9) ? 'y' : 'n'}`);

interface NewPupil {
  orgId: number;
  year: number;
  bandIds: number[];
  played?: boolean;
  /** Details of the pupil that are not left to chance. */
  own?: Partial<User>;
}

export function addPupil(world: World, random: Random, { orgId, year, bandIds, played = true, own }: NewPupil): User {
  const gender = random.pick(['m', 'f'] as const);
  const firstName = random.pick(gender === 'f' ? girls : boys);
  const lastName = random.pick(surnames);
  const base = `${firstName}.${lastName}`.toLowerCase();
  const taken = new Set([...world.users.values()].map(({ username }) => username));
  let username = base;
  for (let number = 1; taken.has(username); number++) username = base + number;
  const birthYear = new Date(world.now()).getUTCFullYear() - year - 5;
  const user = addUser(world, {
    role: RoleId.Student,
    orgId,
    firstName,
    lastName,
    username,
    password: `${random.pick(['Drum', 'Flute', 'Organ', 'Viola'])}${random.whole(10, 99)}`,
    pin: String(random.whole(1000, 9999)),
    ...own,
    gender,
    dob: `${pad(random.whole(1, 28))}-${pad(random.whole(1, 12))}-${birthYear}`,
    yeargroup: `Year ${year}`,
    bandIds,
    activeTables: tableOrder.slice(0, 6),
    vorlname: played ? randomVorlname(random).vorlname : '',
    ...(played && randomAvatar(random, gender, world.seconds())),
    access: { qlvo: true, cogwick: orgId === demoOrg.school },
  });
  if (played) {
    // The history gets dice of its own, since it throws them more or less often from day to day. Otherwise the names of
    // the next pupils would change.
    // Pupils of whom something is known in advance, as those with a demo account, have played for longer.
    const days = own ? 150 : 120;
    playHistory(user, new Random(random.whole(1, 1e9)), world.seconds(), days, world.nextId);
    user.coins = Math.round(user.totalCoins * random.between(0.2, 0.6));
  }
  return user;
}

const pad = (number: number) => String(number).padStart(2, '0');
