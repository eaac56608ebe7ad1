/*
 * Prepares two families: an existing pupil gets a practice goal with minutes for this month, and a
 * new family gets two adults and a child with both products. Both steps draw from the same Random,
 * so swapping them changes the numbers.
 */
import type { PracticeGoal, PracticeGoalResults } from '#app/core/net/endpoints/family-records';
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { account } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, bandNamed, knownPupil, person } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { addUser } from '#local/world/people';
import { type World } from '#local/world/world';

const bothProducts = account('parent, with Cogwick too', 'Marlow family', 'parent@marlow.example', 'Parent12');

export const accounts = [bothProducts];

export function seed(world: World, random: Random): void {
  addPractice(world, random);
  addFamilyOfBothProducts(world, random);
}

/** Pip has a goal, and has practised on most days of this month before today. */
function addPractice(world: World, random: Random): void {
  const pip = person(world, 'pip.osterley');
  pip.bandIds = [bandNamed(world, 'Osterley Band').id];
  // The ISO text is in UTC, so month and day are too, whatever the zone of the machine.
  const [year, month, today] = new Date(world.now()).toISOString().slice(0, 10).split('-');
  // On the 5th this gives "01" to "04". On the 1st it is empty, and the month is stored without
  // any day.
  const days = Array.from({ length: Number(today) - 1 }, (_, index) => String(index + 1).padStart(2, '0'));
  // Leaves out the 5th, 11th, 17th, 23rd and 29th. With 6 to 20 minutes against a goal of 10, a
  // day may also miss the goal.
  const minutes = days.filter((_, index) => index % 6 !== 4).map((day) => [day, random.whole(6, 20)] as const);
  world.table<PracticeGoal>('practiceGoals').set(pip.id, { enabled: true, mins_per_day: 10 });
  world.table<PracticeGoalResults>('practiceMinutes').set(pip.id, { [year! + month!]: Object.fromEntries(minutes) });
}

function addFamilyOfBothProducts(world: World, random: Random): void {
  const org = addOrg(world, {
    id: 211,
    name: bothProducts.organisation,
    type: OrgKind.Family,
    type_of_school: OrgType.FAMILY,
    products: { qlvo: true, cogwick: true, mtc: false },
  });
  const adults = [
    { firstName: 'Iris', email: bothProducts.name, vorlname: 'Amber Cymbal', roles: [RoleId.Teacher, RoleId.Billing] },
    { firstName: 'Sam', email: 'sam@marlow.example', vorlname: 'Rusty Banjo' },
  ];
  // Both adults share the password of the account, but only Iris has the billing role.
  const shared = { orgId: org.id, role: RoleId.Teacher, lastName: 'Marlow', password: bothProducts.password };
  const bandIds = [addBand(world, org, 'Marlow Band', 'maths').id];
  const members = [
    ...adults.map((adult) => addUser(world, { ...shared, ...adult })),
    addPupil(world, random, { orgId: org.id, year: 3, bandIds, own: knownPupil('tess.marlow') }),
  ];
  // Access is set on each member as well as in the products of the organisation above.
  for (const member of members) member.access = { qlvo: true, cogwick: true };
}
