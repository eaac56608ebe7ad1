import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, adult } from '#local/http/calls';
import { invite } from '#local/user/pupils';
import { sendMail } from '#local/world/mail';
import type { PersonForm } from '#local/world/people';
import type { User } from '#local/world/records';
import { pupilRecord } from '#local/world/summary';

/** Minutes of practice by the day of the month, "01" to "31". */
type Minutes = Record<string, number>;
interface Goal {
  enabled: boolean;
  mins_per_day: number;
}
type OfChild<T = object> = Call<{ childId: number } & T>;

const isLearner = ({ role }: User) => role === RoleId.Student;

const members = ({ world, orgOf, params }: Call, learners: boolean) =>
  world
    .usersOf(orgOf(params['orgId']).id)
    .filter((user) => isLearner(user) === learners)
    .map((user) => ({ ...pupilRecord(world, user), qlvo: user.access.qlvo }));

const uninvite = (user: User) => {
  user.deleted = true;
  return { ok: true };
};

/** The people of a family or tutor's account; a learner's tabs need the others too. */
export const family: Calls = {
  'GET family/:orgId/children': adult((call) => members(call, true)),
  'GET family/:orgId/parents': adult((call) => members(call, false)),
  'POST family2/:orgId/teacher': adult((call: Call<PersonForm>) =>
    pupilRecord(call.world, invite(call, call.orgOf(call.params['orgId']).id, { ...call.body, role: RoleId.Teacher })),
  ),
  'POST family2/:orgId/student/:id/shareLogin': adult((call: Call<{ email: string }>) => {
    const { firstName, username, pin } = call.userOf(call.params['id']);
    const text = `${firstName} signs in as ${username} with the PIN ${pin}.`;
    sendMail(call, { to: call.body.email, subject: `${firstName}’s sign-in`, text });
    return { ok: true };
  }),
  'POST family2/:orgId/student/:id/saveSettings': adult(({ userOf, params, body }: Call<Record<string, unknown>>) => {
    Object.assign(userOf(params['id']).settings, body);
    return { ok: true };
  }),
  'POST family/:orgId/parent/uninvite/:id': adult(({ userOf, params }) => uninvite(userOf(params['id']))),
};

export const legacyFamily: Calls = {
  'Family/practiceGoal': ({ world, me, userOf, body }: OfChild<{ settings?: Goal }>) => {
    const goals = world.table<Goal>('practiceGoals');
    const { id } = userOf(body.childId);
    if (body.settings && !isLearner(me)) goals.set(id, body.settings);
    return goals.get(id) ?? { enabled: false, mins_per_day: 15 };
  },
  'Family/practiceGoalResults': ({ world, userOf, body }: OfChild<{ month: number }>) => {
    const results = world.table<Record<string, Minutes>>('practiceMinutes').get(userOf(body.childId).id);
    return { results: results ?? {} };
  },
  'Family/practiceGoalResultsSave': ({ world, userOf, body }: OfChild<{ month: string; results: Minutes }>) => {
    const minutes = world.table<Record<string, Minutes>>('practiceMinutes');
    const { id } = userOf(body.childId);
    minutes.set(id, { ...minutes.get(id), [body.month]: body.results });
    return { ok: true };
  },
  'Family/uninvite': adult(({ userOf, body }: Call<{ userIds: number[] }>) => {
    for (const id of body.userIds) uninvite(userOf(id));
    return { ok: true };
  }),
  'Family/emailLoginDetails': adult((call: Call<{ userId: number }>) => {
    const { firstName, username } = call.userOf(call.body.userId);
    sendMail(call, { to: call.me.email, subject: `${firstName}’s sign-in`, text: `The user name is ${username}.` });
    return { ok: true };
  }),
};
