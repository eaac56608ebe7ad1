/*
 * Adds a school and a family, each with an adult whose password still has to be replaced, and a
 * pupil whose school restricts both the hours and the minutes of play. Each organisation is made
 * before its bands and users, which need its id.
 */
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { account } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, knownPupil } from '#local/demo/builders';
import { type Random } from '#local/demo/random';
import { addUser } from '#local/world/people';
import { type World } from '#local/world/world';

/**
 * The listed accounts and the organisations both use these names, which keeps them the same.
 */
const school = 'Restwell Primary School';
const family = 'Newbold family';

export const accounts = [
  account('pupil, 6am to 10pm only, daily limit', school, 'ada.lark', 'Guitar12', '1234'),
  account('teacher, first sign-in', school, 'new@restwell.example', 'Welcome1'),
  account('parent, first sign-in', family, 'new@newbold.example', 'Welcome1'),
];

/**
 * Adds a school with opening hours and a daily limit, and two adults who have not chosen a password or a vorlname yet.
 */
export function seed(world: World, random: Random): void {
  const restwell = addOrg(world, {
    id: 161,
    name: school,
    curfew: { active: true, startTime: '06:00:00', endTime: '22:00:00' },
    settings: { dailyLimit: { active: true, minutes: 30, outOfHoursOnly: false } },
  });
  const band = addBand(world, restwell, 'Owls Maths', 'maths');
  addPupil(world, random, { orgId: restwell.id, year: 4, bandIds: [band.id], own: knownPupil('ada.lark') });

  const newbold = addOrg(world, { id: 261, name: family, type: OrgKind.Family, type_of_school: OrgType.FAMILY });
  addBand(world, newbold, 'Newbold Band', 'maths');

  // The password and the two e-mail addresses below repeat those in `accounts`. Change them
  // together, or the listed sign-ins no longer match the users.
  const invited = { role: RoleId.Teacher, password: 'Welcome1', needsPw: true };
  addUser(world, {
    ...invited,
    orgId: restwell.id,
    email: 'new@restwell.example',
    firstName: 'Tess',
    lastName: 'Alder',
  });
  addUser(world, {
    ...invited,
    orgId: newbold.id,
    email: 'new@newbold.example',
    firstName: 'Owen',
    lastName: 'Newbold',
  });
}
