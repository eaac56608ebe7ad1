/*
 * Adds one school whose three terms all lie in the past, and a teacher who can sign in there. The
 * dates are worked out from the world's clock, so the terms stay over in whatever year the demo
 * runs.
 */
import { RoleId } from '#app/core/state/codes';
import { account } from '#local/demo-accounts';
import { addOrg } from '#local/demo/builders';
import { addUser } from '#local/world/people';
import { type World } from '#local/world/world';

const teacher = account(
  'teacher, no time zone, terms over',
  'Moorgate Academy',
  'teacher@moorgate.example',
  'Teacher1',
);

export const accounts = [teacher];

/** Adds a school that has not chosen a time zone yet, and whose terms are those of a past year. */
export function seed(world: World): void {
  // With a clock in 2026 the terms run from 02-09-2024 to 21-07-2025. Going back only one year
  // could leave the last term still to come. Start and end dates pair up by index.
  const year = new Date(world.now()).getUTCFullYear() - 2;
  const school = addOrg(world, {
    id: 142,
    name: teacher.organisation,
    timezone: 'Etc/GMT',
    termDates: [`02-09-${year}`, `05-01-${year + 1}`, `13-04-${year + 1}`],
    termEndDates: [`19-12-${year}`, `27-03-${year + 1}`, `21-07-${year + 1}`],
    holidayDates: [],
    holidayDatesEnd: [],
  });
  addUser(world, {
    orgId: school.id,
    role: RoleId.Teacher,
    salutation: 'Mr',
    firstName: 'Edwin',
    lastName: 'Thorn',
    vorlname: 'Mellow Heron',
    email: teacher.name,
    password: teacher.password,
  });
}
