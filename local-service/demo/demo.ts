/*
 * Builds the world that the local service starts with. createWorld() first adds organisations,
 * classes and people, then lets each seed add its own data, and last fills up the demo school if a
 * large one is wanted. Each stage writes into the same World and relies on what earlier stages
 * left there. Each also has its own Random with a fixed number, so that its draws don't depend on
 * how many another stage made.
 */
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { type DemoAccount, demoAccounts } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, demoOrg, knownPupil } from '#local/demo/builders';
import { registeredSchools } from '#local/demo/names';
import { Random } from '#local/demo/random';
import { modulesIn } from '#local/modules';
import { playGame } from '#local/play/games';
import { addUser } from '#local/world/people';
import { type User } from '#local/world/records';
import { World } from '#local/world/world';

export interface WorldOptions {
  /** Makes the demo school a large one, with 1,500 pupils in 50 classes. */
  readonly large?: boolean;
}

/** What a file of `seeds/` exports: the demo data of one area of the client. */
export interface Seed {
  /** Sign-ins that it adds; `npm start` prints them. */
  readonly accounts?: readonly DemoAccount[];
  /**
   * Adds the data. It may rely on the organisations and people of this file, but on no other seed; only that of
   * `seeds/seat-purchases.ts` needs a family of `seeds/family.ts`.
   */
  seed(world: World, random: Random, options: WorldOptions): void;
}

/**
 * The seeds keep the order in which modulesIn() gives them, and createWorld() runs them in that
 * order.
 */
export const loadSeeds = async (): Promise<Seed[]> =>
  (await modulesIn<Seed>('demo/seeds')).map(({ exported }) => exported);

/** The demo world as it stands at every start. */
export function createWorld(seeds: readonly Seed[], options: WorldOptions = {}): World {
  const world = new World();
  addOrgsAndPeople(world, new Random(20));
  // Every seed has its own dice, so that a change in one leaves the others as they were.
  for (const { seed } of seeds) seed(world, new Random(21), options);
  // Comes after the seeds, so that classes and pupils they added to the school count towards the
  // targets.
  if (options.large) enlargeSchool(world, new Random(22));
  return world;
}

function enlargeSchool(world: World, random: Random): void {
  const school = world.orgs.get(demoOrg.school)!;
  // A function and not a list, because the loop below adds classes and the next one must see them
  // too.
  const mathsClasses = () => world.bandsOf(school.id).filter(({ type }) => type === 'maths');
  // With only the three maths classes made in this file, the new ones run from "Set 4" to "Set
  // 50".
  for (let number = mathsClasses().length + 1; number <= 50; number++) addBand(world, school, `Set ${number}`, 'maths');
  for (const [place, band] of mathsClasses().entries()) {
    // Only the missing pupils are added: a class of 22 gets eight, and one with 30 or more gets
    // none.
    for (let size = world.pupilsOf(band).length; size < 30; size++) {
      // The years go round from 2 to 6: places 0 to 4 get years 2 to 6, and place 5 starts again
      // at 2.
      addPupil(world, random, { orgId: school.id, year: 2 + (place % 5), bandIds: [band.id] });
    }
  }
}

/**
 * Everything here draws from one Random, so a call that is added, removed or moved changes the
 * pupils drawn after it.
 */
function addOrgsAndPeople(world: World, random: Random): void {
  world.schools = registeredSchools(random, 1200);

  // trustId is only stored, so both schools can name the trust before it is added.
  const school = addOrg(world, { id: demoOrg.school, name: 'Larkhill Primary School', trustId: demoOrg.trust });
  const second = addOrg(world, { id: demoOrg.secondSchool, name: 'Fenwater Junior School', trustId: demoOrg.trust });
  addOrg(world, {
    id: demoOrg.trust,
    name: 'Fenwater Learning Trust',
    type: OrgKind.Trust,
    type_of_school: OrgType.OTHER,
  });
  const family = addOrg(world, {
    id: demoOrg.family,
    name: 'Osterley family',
    type: OrgKind.Family,
    type_of_school: OrgType.FAMILY,
  });
  const tutor = addOrg(world, {
    id: demoOrg.tutor,
    name: 'Quickstep Tutoring',
    type: OrgKind.Tutor,
    type_of_school: OrgType.TUTOR,
    tutorDetails: { overFull: false },
  });
  // No type is given, so addOrg() makes it a school in kind. Only type_of_school sets it apart.
  addOrg(world, { id: demoOrg.staff, name: 'Quilvo', type_of_school: OrgType.OTHER });

  // addBand() numbers classes by how many there are already, so a new entry anywhere but at the
  // end shifts the ids of those after it.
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

  // The first entry is the class that the school's demo pupils join, so Robins Maths must stay at
  // the top.
  const [robins] = classes;
  // Classes by organisation id. An organisation with a demo pupil needs an entry, since spreading
  // undefined into bandIds would throw.
  const classesIn: Record<number, number[]> = {
    [school.id]: [robins!.maths.id, robins!.form.id],
    [family.id]: [addBand(world, family, 'Osterley Band', 'maths').id],
    [tutor.id]: [addBand(world, tutor, 'Quickstep Band', 'maths').id],
  };
  for (const account of demoAccounts) {
    // Matched by the exact name, so an organisation renamed above must be renamed in demoAccounts
    // as well.
    const org = [...world.orgs.values()].find(({ name }) => name === account.organisation)!;
    const { password, pin } = account;
    // Accounts of adults are listed without a PIN, which is what tells them from pupils here.
    if (pin) {
      // The password and PIN of the account come after those of knownPupil() and so replace its
      // defaults. new.pupil gets no games, avatar or vorlname, as at a first sign-in.
      const user = addPupil(world, random, {
        orgId: org.id,
        year: 4,
        bandIds: [...classesIn[org.id]!],
        played: account.name !== 'new.pupil',
        own: { ...knownPupil(account.name), password, pin },
      });
      if (account.name === 'mila.tarn') {
        user.gigForced = true;
        // Both are off for a new pupil.
        user.settings = { enableSoundEffects: true, enableMusic: true };
      }
    } else {
      // The e-mail address is the key into adults. An account without an entry there would raise
      // no error at this spread, but its user would be passed on without name or role.
      addUser(world, { ...adults[account.name]!, orgId: org.id, email: account.name, password });
    }
  }
  // Has no entry in demoAccounts, so the sign-in is the one that knownPupil() sets. This child is
  // in no class.
  addPupil(world, random, { orgId: family.id, year: 2, bandIds: [], own: knownPupil('pip.osterley') });
  for (const username of ['ivo.crane', 'nell.hart']) {
    addPupil(world, random, {
      orgId: tutor.id,
      year: 6,
      bandIds: [...classesIn[tutor.id]!],
      own: knownPupil(username),
    });
  }
  const hidden = { ...knownPupil('wren.shade'), anonymise: true };
  const wren = addPupil(world, random, { orgId: school.id, year: 4, bandIds: [...classesIn[school.id]!], own: hidden });
  // These games make the hidden pupil one of the best in whatever runs now, on any day of the week.
  for (let ago = 10; ago > 0; ago--) {
    // The games lie two minutes apart, oldest first: the first was 1,200 seconds ago and the last
    // 120.
    const game = playGame(wren.skill!, random, 's', world.seconds() - ago * 120, world.nextId());
    wren.games.push(game);
    wren.totalCoins += game.coins;
  }
}

/** Adults with a demo account. `RoleId.Admin` is for the service's own staff only. */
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
    role: RoleId.Teacher,
    roles: [RoleId.Teacher, RoleId.QlvoCbm, RoleId.Billing],
    vorlname: 'Golden Treble',
  },
  'trust@fenwater.example': {
    firstName: 'Amos',
    lastName: 'Fenwick',
    salutation: 'Dr',
    role: RoleId.Teacher,
    roles: [RoleId.Teacher, RoleId.Billing],
    vorlname: 'Echo Falcon',
  },
  'parent@osterley.example': {
    firstName: 'Clara',
    lastName: 'Osterley',
    salutation: 'Mrs',
    role: RoleId.Teacher,
    roles: [RoleId.Teacher, RoleId.Billing],
    vorlname: 'Disco Otter',
  },
  'tutor@quickstep.example': {
    firstName: 'Bruno',
    lastName: 'Quick',
    salutation: 'Mr',
    role: RoleId.Teacher,
    roles: [RoleId.Teacher, RoleId.Billing],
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
