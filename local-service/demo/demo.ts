import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { randomAvatar } from '#local/avatar/outfits';
import { demoAccounts } from '#local/demo-accounts';
import { addDemoBattles } from '#local/play/battles';
import { addChallenges, addSessions } from '#local/demo/demo-events';
import { boys, girls, randomVorlname, regions, registeredSchools, surnames } from '#local/demo/names';
import { addUser } from '#local/world/people';
import { playHistory, tableOrder } from '#local/play/games';
import { Random } from '#local/demo/random';
import { type Band, type BandType, type Org, type User } from '#local/world/records';
import { addDemoTournaments } from '#local/play/tournaments';
import { World } from '#local/world/world';

export const demoOrg = { staff: 1, school: 101, secondSchool: 102, trust: 110, family: 201, tutor: 301 } as const;

/** The demo world as it stands at every start. */
export function createWorld(): World {
  const world = new World();
  const random = new Random(20);
  world.schools = registeredSchools(random, 1200);

  const school = addOrg(world, { id: demoOrg.school, name: 'Larkhill Primary School', trustId: demoOrg.trust });
  const second = addOrg(world, { id: demoOrg.secondSchool, name: 'Fenwater Junior School', trustId: demoOrg.trust });
  addOrg(world, {
    id: demoOrg.trust,
    name: 'Fenwater Learning Trust',
    type: OrgKind.Trust,
    type_of_school: OrgType.OTHER,
  });
  addOrg(world, { id: demoOrg.family, name: 'Osterley family', type: OrgKind.Family, type_of_school: OrgType.FAMILY });
  addOrg(world, {
    id: demoOrg.tutor,
    name: 'Quickstep Tutoring',
    type: OrgKind.Tutor,
    type_of_school: OrgType.TUTOR,
    tutorDetails: { overFull: false },
  });
  addOrg(world, { id: demoOrg.staff, name: 'Quilvo', type_of_school: OrgType.OTHER });

  const classes = [
    {
      maths: addBand(world, school, 'Robins Maths', 'maths'),
      form: addBand(world, school, '4R', 'pastoral'),
      year: 4,
      size: 28,
    },
    {
      maths: addBand(world, school, 'Finches Maths', 'maths'),
      form: addBand(world, school, '3F', 'pastoral'),
      year: 3,
      size: 22,
    },
    {
      maths: addBand(world, school, 'Kites Maths', 'maths'),
      form: addBand(world, school, '5K', 'pastoral'),
      year: 5,
      size: 20,
    },
    {
      maths: addBand(world, second, 'Otters Maths', 'maths'),
      form: addBand(world, second, '4O', 'pastoral'),
      year: 4,
      size: 18,
    },
  ];
  for (const { maths, form, year, size } of classes) {
    for (let count = 0; count < size; count++)
      addPupil(world, random, { orgId: maths.orgId, year, bandIds: [maths.id, form.id] });
  }

  const [robins] = classes;
  for (const account of demoAccounts) {
    const org = [...world.orgs.values()].find(({ name }) => name === account.organisation)!;
    const { password, pin } = account;
    if (pin) {
      const [firstName, lastName] = account.name.split('.').map((word) => word[0]!.toUpperCase() + word.slice(1));
      const user = addPupil(world, random, {
        orgId: org.id,
        year: 4,
        bandIds: org.type === OrgKind.School ? [robins!.maths.id, robins!.form.id] : [],
        played: account.name !== 'new.pupil',
        own: { username: account.name, firstName: firstName!, lastName: lastName!, password, pin },
      });
      if (account.name === 'mila.tarn') {
        user.gig = { enabled: true, force: false };
        // Both are off for a new pupil.
        user.settings = { enableSoundEffects: true, enableMusic: true };
      }
    } else {
      addUser(world, { ...adults[account.name]!, orgId: org.id, email: account.name, password });
    }
  }
  addPupil(world, random, {
    orgId: demoOrg.family,
    year: 2,
    bandIds: [],
    own: { username: 'pip.osterley', firstName: 'Pip', lastName: 'Osterley', password: 'Guitar12', pin: '1234' },
  });
  const mathsClasses = classes.map(({ maths }) => maths);
  addSessions(world, mathsClasses, mathsClasses[1]!);
  const mila = [...world.users.values()].find(({ username }) => username === 'mila.tarn')!;
  addChallenges(world, random, mila, world.pupilsOf(robins!.maths));
  for (const username of ['ivo.crane', 'nell.hart']) {
    const [firstName, lastName] = username.split('.').map((word) => word[0]!.toUpperCase() + word.slice(1));
    addPupil(world, random, {
      orgId: demoOrg.tutor,
      year: 6,
      bandIds: [],
      own: { username, firstName: firstName!, lastName: lastName!, password: 'Guitar12', pin: '1234' },
    });
  }
  addDemoBattles(world, school.id);
  addDemoTournaments(world, school.id, second.id);
  return world;
}

const adults: Record<string, Pick<User, 'firstName' | 'lastName' | 'salutation' | 'role'> & Partial<User>> = {
  'teacher@larkhill.example': {
    firstName: 'Hazel',
    lastName: 'Bright',
    salutation: 'Ms',
    role: RoleId.Teacher,
    roles: [RoleId.Teacher, RoleId.QlvoCbm],
    vorlname: 'Velvet Drummer',
  },
  'reed@larkhill.example': {
    firstName: 'Jonas',
    lastName: 'Reed',
    salutation: 'Mr',
    role: RoleId.Teacher,
    vorlname: 'Copper Kazoo',
  },
  'manager@larkhill.example': {
    firstName: 'Miriam',
    lastName: 'Stone',
    salutation: 'Mrs',
    role: RoleId.Admin,
    roles: [RoleId.Admin, RoleId.Teacher, RoleId.Billing],
    vorlname: 'Golden Treble',
  },
  'trust@fenwater.example': {
    firstName: 'Amos',
    lastName: 'Fenwick',
    salutation: 'Dr',
    role: RoleId.Admin,
    vorlname: 'Echo Falcon',
  },
  'parent@osterley.example': {
    firstName: 'Clara',
    lastName: 'Osterley',
    salutation: 'Mrs',
    role: RoleId.Admin,
    vorlname: 'Disco Otter',
  },
  'tutor@quickstep.example': {
    firstName: 'Bruno',
    lastName: 'Quick',
    salutation: 'Mr',
    role: RoleId.Admin,
    vorlname: 'Jazzy Badger',
  },
  'staff@quilvo.example': {
    firstName: 'Robin',
    lastName: 'Vale',
    salutation: 'Mx',
    role: RoleId.Admin,
    staff: true,
    vorlname: 'Static Wizard',
  },
};

function addOrg(world: World, org: Pick<Org, 'id' | 'name'> & Partial<Org>): Org {
  const initials = org.name.slice(0, 2).toUpperCase();
  const terms = schoolTerms(new Date(world.now()));
  const hours: [string, string] = ['8:45', '15:15'];
  const full: Org = {
    type: OrgKind.School,
    type_of_school: OrgType.PRIMARY,
    timezone: 'Europe/London',
    country: 'United Kingdom',
    region: regions[0]!,
    postcode: `${initials}1 4QT`,
    address1: `${org.id} Orchard Lane`,
    address2: '',
    town: org.name.split(' ')[0]!,
    phone_number: '01632 960101',
    urn: String(100_000 + org.id),
    curfew: null,
    ...terms,
    schoolHours: { Mon: hours, Tue: hours, Wed: hours, Thu: hours, Fri: hours },
    startDay: 1,
    chart_settings: { showChart: 'yes', chartShowNames: 'vorl', gameNameFormat: 'vorl' },
    atmSwitchBack: false,
    trustId: null,
    products: { qlvo: true, cogwick: org.id === demoOrg.school, mtc: org.id === demoOrg.school },
    features: [],
    settings: {},
    ...org,
  };
  world.orgs.set(full.id, full);
  return full;
}

/** Three terms of the school year that today lies in, with a holiday after each. */
function schoolTerms(today: Date) {
  const year = today.getUTCMonth() >= 8 ? today.getUTCFullYear() : today.getUTCFullYear() - 1;
  return {
    termNames: ['Autumn', 'Spring', 'Summer'],
    termDates: [`02-09-${year}`, `05-01-${year + 1}`, `13-04-${year + 1}`],
    termEndDates: [`19-12-${year}`, `27-03-${year + 1}`, `21-07-${year + 1}`],
    holidayDates: [`26-10-${year}`, `15-02-${year + 1}`, `25-05-${year + 1}`],
    holidayDatesEnd: [`30-10-${year}`, `19-02-${year + 1}`, `29-05-${year + 1}`],
  };
}

function addBand(world: World, org: Org, name: string, type: BandType): Band {
  const id = 1000 + world.bands.size + 1;
  const band: Band = { id, orgId: org.id, name, type, tables: [2, 3, 4, 5, 8, 10], showChart: 'yes', shopLockEndTs: 0 };
  world.bands.set(id, band);
  return band;
}

interface NewPupil {
  orgId: number;
  year: number;
  bandIds: number[];
  played?: boolean;
  own?: Pick<User, 'username' | 'firstName' | 'lastName' | 'password' | 'pin'>;
}

function addPupil(world: World, random: Random, { orgId, year, bandIds, played = true, own }: NewPupil): User {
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
    playHistory(user, random, world.seconds(), own ? 150 : 120, world.nextId);
    user.coins = Math.round(user.totalCoins * random.between(0.2, 0.6));
  }
  return user;
}

const pad = (number: number) => String(number).padStart(2, '0');
