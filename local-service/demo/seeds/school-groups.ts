/*
 * Sets up a teacher's login at the second demo school, two groups that join the demo schools, and
 * two tournaments for one of these groups. One teacher is looked up and the other added first,
 * because a group stores both the user id and the school id of its owner. Group 853 is stored
 * before the tournaments that refer to it.
 */
import { RoleId } from '#app/core/state/codes';
import { account } from '#local/demo-accounts';
import { demoOrg, person } from '#local/demo/builders';
import { Invitation, addTournament, live, schoolGroups } from '#local/tournaments/events';
import { dayStart } from '#local/world/clock';
import { addUser } from '#local/world/people';
import { type World } from '#local/world/world';

const neighbour = account(
  'teacher of a second school',
  'Fenwater Junior School',
  'teacher@fenwater.example',
  'Teacher1',
);

export const accounts = [neighbour];

/**
 * Makes two schools that invite each other to tournaments, one of which is coming and one over. The ids are fixed, so
 * that they stay the same when other demo data changes.
 */
export function seed(world: World): void {
  const { school, secondSchool } = demoOrg;
  const host = person(world, 'teacher@larkhill.example');
  const guest = addUser(world, {
    id: 8501,
    role: RoleId.Teacher,
    orgId: secondSchool,
    email: neighbour.name,
    password: neighbour.password,
    salutation: 'Mr',
    firstName: 'Idris',
    lastName: 'Vane',
    vorlname: 'Amber Bassist',
  });
  // The owner's school enters the map as accepted, so only the other school's answer varies. In
  // 852 the second school has accepted and the demo school is still pending.
  const addGroup = (id: number, name: string, owner: typeof host, other: number, answer: Invitation) => {
    const invited = new Map<number, Invitation>().set(owner.orgId, Invitation.Accepted).set(other, answer);
    schoolGroups(world).set(id, { id, name, ownerOrgId: owner.orgId, ownerUserId: owner.id, invited });
  };
  addGroup(852, 'Riverside schools', guest, school, Invitation.Pending);
  addGroup(853, 'Larkhill and friends', host, secondSchool, Invitation.Accepted);

  // Day 0 is midnight in the demo school's time zone and `to` is exclusive: days(14, 18) starts 14
  // days from today and ends at 23:55 on day 17.
  const today = dayStart(world.seconds(), world.orgs.get(school)!.timezone);
  // A tournament ends five minutes before midnight.
  const days = (from: number, to: number) => ({ start: today + from * 86_400, end: today + to * 86_400 - 300 });
  const ours = { state: live, isCustomViru: false, viru_group: 853 };
  const limited = { restrictedTimes: true, dailyLimitSetting: true, dailyLimitMinutes: 30 };
  addTournament(world, host, { ...ours, ...limited, name: 'Friendly Rematch', ...days(14, 18) }, 861);
  addTournament(world, host, { ...ours, name: 'First Friendly', ...days(-20, -6) }, 862);
}
