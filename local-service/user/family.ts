/*
 * Serves the forms in which adults look after the members of a family's or tutor's account, and
 * keeps each learner's practice goal and minutes. Adding or editing a member ends in
 * `withProducts`, which answers with the same `FamilyMember` record that the two lists use. The
 * practice calls work apart from this: they know a child by `childId` and keep goals and minutes
 * in two tables under the child's id.
 */
import {
  type FamilyMember,
  type PracticeGoal,
  type PracticeGoalResults,
  type PracticeMonth,
  practiceGoalMinutes,
} from '#app/core/net/endpoints/family-records';
import { OrgKind, RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { adultOf, invite, uninvite } from '#local/world/adults';
import { checkedAddress, sendMail } from '#local/world/mail';
import { editPerson, newPupil, type PersonForm } from '#local/world/people';
import type { User } from '#local/world/records';
import { classmateRecord, pupilRecord } from '#local/world/summary';

type OfChild<T = object> = Call<{ childId: number } & T>;

/** A member as the family's forms send it. */
interface MemberForm extends PersonForm {
  cleartextPassword?: string | null;
  vorlname?: string | null;
  qlvo?: boolean;
  cogwick?: boolean;
}

const isLearner = ({ role }: User) => role === RoleId.Student;

/** A member of the family. Learners see each other, but nothing with which one could sign in as another. */
function memberRecord({ world, me }: Call, user: User): FamilyMember {
  const { username, email, activeTables } = user;
  const row = isLearner(me) ? { ...classmateRecord(user), username, email, activeTables } : pupilRecord(world, user);
  return {
    ...row,
    ...user.access,
    name: `${user.firstName} ${user.lastName}`,
    baseline_speed: row.studio_baseline,
    setOwnTables: !!user.settings['setOwnTables'],
  };
}

function members(call: Call, who: 'learners' | 'adults'): FamilyMember[] {
  const { id, type } = call.orgOf(call.params['orgId']);
  // In a school a learner gets neither list; in a family's or tutor's account a learner may see
  // both. Adults pass this test whatever the kind of organisation.
  if (isLearner(call.me) && type !== OrgKind.Family && type !== OrgKind.Tutor) {
    throw new Refusal(403, { error: 'notAllowed' });
  }
  return call.world
    .usersOf(id)
    .filter((user) => isLearner(user) === (who === 'learners'))
    .map((user) => memberRecord(call, user));
}

/**
 * Finds a learner of this very organisation. An adult, a deleted user and a learner of another
 * organisation all give the same 404.
 */
function learnerOf({ orgOf, userOf }: Call, orgId: number | string, id: number | string): User {
  const [org, user] = [orgOf(orgId), userOf(id)];
  if (user.orgId === org.id && isLearner(user) && !user.deleted) return user;
  throw new Refusal(404, { error: 'userNotFound' });
}

const learnerInPath = (call: Call) => learnerOf(call, call.params['orgId'], call.params['id']);

/**
 * Maps the form's own field names onto those of `PersonForm`. An empty or null `cleartextPassword`
 * falls back to `password`, because `||` is used and not `??`; the same goes for `vorlname`.
 */
const personForm = (form: MemberForm): PersonForm => ({
  ...form,
  password: form.cleartextPassword || form.password,
  vorlname_override: form.vorlname || form.vorlname_override,
});

/** Gives the member access to the products that the form names. */
function withProducts(call: Call<MemberForm>, user: User): FamilyMember {
  // A missing flag keeps the access as it was, while an explicit false takes it away; with `||`
  // that false would be lost.
  user.access = { qlvo: call.body.qlvo ?? user.access.qlvo, cogwick: call.body.cogwick ?? user.access.cogwick };
  return memberRecord(call, user);
}

const edited = (call: Call<MemberForm>, user: User) =>
  withProducts(call, editPerson(call.world, user, personForm(call.body)));

function sendLogin(call: Call, { firstName, username, password, pin }: User, to: string) {
  const text = `${firstName} signs in as ${username}, with the password ${password} or the PIN ${pin}.`;
  sendMail(call, { to: checkedAddress(to), subject: `${firstName}’s sign-in`, text });
  return { ok: true };
}

/** Calls about the members of a family, or of a tutor's account. */
export const family: Calls = {
  'GET family/:orgId/children': (call) => members(call, 'learners'),
  'GET family/:orgId/parents': (call) => members(call, 'adults'),

  /** A new learner joins the account's class. */
  'POST family2/:orgId/student': adult((call: Call<MemberForm>) => {
    const { id } = call.orgOf(call.params['orgId']);
    // The form is spread after this class, so a `maths_band` in the form wins over the account's
    // own.
    const maths_band = call.world.bandsOf(id).find(({ type }) => type === 'maths');
    return withProducts(call, newPupil(call.world, id, { maths_band, ...personForm(call.body) }));
  }),
  'PUT family2/:orgId/student/:id': adult((call: Call<MemberForm>) => edited(call, learnerInPath(call))),
  'POST family2/:orgId/student/:id/shareLogin': adult((call: Call<{ email: string }>) =>
    sendLogin(call, learnerInPath(call), call.body.email),
  ),
  'POST family2/:orgId/student/:id/saveSettings': adult((call: Call<Record<string, unknown>>) => {
    // Merges at the top level: settings that the body doesn't name stay, and a nested object is
    // replaced whole.
    Object.assign(learnerInPath(call).settings, call.body);
    return { ok: true };
  }),
  'Family/emailLoginDetails': adult((call: Call<{ orgId: number; userId: number }>) =>
    sendLogin(call, learnerOf(call, call.body.orgId, call.body.userId), call.me.email),
  ),

  'POST family2/:orgId/teacher': adult((call: Call<MemberForm>) =>
    withProducts(call, invite(call, call.orgOf(call.params['orgId']).id, { ...call.body, role: RoleId.Teacher })),
  ),
  'PUT family2/:orgId/teacher/:id': adult((call: Call<MemberForm>) =>
    edited(call, adultOf(call, call.params['orgId'], call.params['id'])),
  ),
  'POST family/:orgId/parent/uninvite/:id': adult((call) => uninvite(call, call.params['orgId'], [call.params['id']])),
  'Family/uninvite': adult((call: Call<{ orgId: number; userIds: number[] }>) =>
    uninvite(call, call.body.orgId, call.body.userIds),
  ),
};

export const practice: Calls = {
  /**
   * Open to learners too: the device sends what an adult changed without a connection when the learner is signed in.
   */
  'Family/practiceGoal': ({ world, userOf, body }: OfChild<{ settings?: PracticeGoal }>) => {
    // One call both reads and saves: without `settings` in the body nothing is written, and the
    // answer is the goal as it stands.
    const goals = world.table<PracticeGoal>('practiceGoals');
    const { id } = userOf(body.childId);
    if (body.settings) {
      const { enabled, mins_per_day } = body.settings;
      const { min, max } = practiceGoalMinutes;
      // The integer test comes first, so text, fractions and NaN are refused before the range is
      // looked at. Both limits themselves are allowed.
      if (!Number.isInteger(mins_per_day) || mins_per_day < min || mins_per_day > max) {
        throw new Refusal(422, { error: 'invalidData', message: `A goal is ${min} to ${max} minutes.` });
      }
      goals.set(id, { enabled, mins_per_day });
    }
    // A child without a saved goal gets a disabled one of 15 minutes, which isn't stored.
    return goals.get(id) ?? { enabled: false, mins_per_day: 15 };
  },
  'Family/practiceGoalResults': ({ world, userOf, body }: OfChild<{ month: number }>) => {
    const days = world.table<PracticeGoalResults>('practiceMinutes').get(userOf(body.childId).id)?.[body.month];
    return { results: days ? { [body.month]: days } : {} };
  },
  /** Saves the minutes of each day. If two devices disagree, the larger number stays. */
  'Family/practiceGoalResultsSave': ({ world, userOf, body }: Call<PracticeMonth>) => {
    const minutes = world.table<PracticeGoalResults>('practiceMinutes');
    const { id } = userOf(body.childId);
    const days = { ...minutes.get(id)?.[body.month] };
    // With 12 minutes saved for a day, a device that sends 9 leaves 12, and one that sends 20
    // makes it 20. Sending the same results again changes nothing, so a repeated call does no
    // harm.
    for (const [day, played] of Object.entries(body.results ?? {})) days[day] = Math.max(days[day] ?? 0, played);
    // Puts the month back beside the child's other months, which would be lost if `days` were
    // stored alone.
    minutes.set(id, { ...minutes.get(id), [body.month]: days });
    return { ok: true };
  },
};
