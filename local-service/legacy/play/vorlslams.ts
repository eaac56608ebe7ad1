/*
 * Lets players challenge one another, answer challenges and look through them. The challenges live
 * in the Map from challengesOf(world), and the organisation's settings under 'vorlslam', laid over
 * the defaults, say whom a pupil may challenge. opponentsOf applies that rule both to the list of
 * competitors and to a new challenge, while teachers may pick from everybody in others. Ids can
 * arrive as text, so they go through Number before a lookup.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { type User } from '#local/world/records';
import { type Challenge, answerChallenge, challenge, challengeRecord, challengesOf } from '#local/play/vorlslams';

type OfUser = Call<{ userId: number; orgId: number }>;

/**
 * Pupils are named by first name, with the last name in a field of its own. Staff get salutation
 * and last name together and no name_last.
 */
const competitor = ({ id, role, vorlname, firstName, lastName, salutation, avatar }: User) => ({
  id,
  role,
  name: role === RoleId.Student ? firstName : `${salutation} ${lastName}`,
  ...(role === RoleId.Student && { name_last: lastName }),
  vorlname,
  image: avatar,
});

const isTeacher = ({ role }: User) => role !== RoleId.Student;
/**
 * Of two challenges created at the same time, the one with the higher id comes first, which keeps
 * the pages stable.
 */
const newestFirst = (a: Challenge, b: Challenge) => b.created - a.created || b.id - a.id;

const restriction = { overall: 'org', teacher_challenge: 'yes', name: 'vorl' };
/**
 * Saved settings replace the defaults key by key. If nothing is saved, spreading undefined adds
 * nothing and the defaults stand.
 */
const restrictionOf = ({ org }: Call) => ({ ...restriction, ...(org.settings['vorlslam'] as object | undefined) });

/** The signed-in player's challenges that belong to the list which the call names. */
function listed(call: Call, filter: string): Challenge[] {
  // Open challenges are split by side: 'new' holds those received and 'sent' those made. Any other
  // filter gives the completed ones, whichever side the player was on.
  const mine = [...challengesOf(call.world).values()].filter(({ challenger, challengee, completed }) => {
    if (filter === 'new') return !completed && challengee.userId === call.me.id;
    if (filter === 'sent') return !completed && challenger.userId === call.me.id;
    return completed && [challenger.userId, challengee.userId].includes(call.me.id);
  });
  return mine.sort(newestFirst);
}

/**
 * Everyone else in the organisation who has a vorlname; users without one can't be found or
 * challenged.
 */
function others(call: Call): User[] {
  return call.world.usersOf(call.org.id).filter((user) => user.id !== call.me.id && user.vorlname);
}

/** Those whom the signed-in pupil may challenge by the school's rule. */
function opponentsOf(call: Call): User[] {
  const { overall, teacher_challenge } = restrictionOf(call);
  // Matters only when overall is 'bands'. A pupil without a maths band then has no pupils to
  // challenge, though teachers may still be allowed.
  const maths = call.world.classOf(call.me, 'maths');
  return others(call).filter((user) => {
    if (isTeacher(user)) return teacher_challenge === 'yes';
    if (overall === 'yeargroup') return user.yeargroup === call.me.yeargroup;
    return overall !== 'bands' || (maths !== undefined && user.bandIds.includes(maths.id));
  });
}

export const legacyVorlslams: Calls = {
  'Game/vorlslamOrgRestriction': (call: OfUser) => restrictionOf(call),
  'Game/vorlslamRestriction': (call: OfUser) => restrictionOf(call),
  'Game/setVorlslamOrgRestriction': adult(({ org, body }: Call<{ settings: object }>) => {
    // Merges into what is saved, so settings that aren't sent keep their values. The defaults are
    // not stored with them.
    org.settings['vorlslam'] = { ...(org.settings['vorlslam'] as object | undefined), ...body.settings };
    return { ok: true };
  }),
  'Game/vorlslamBands': ({ world, org }: OfUser) =>
    world
      .bandsOf(org.id)
      .filter(({ type }) => type === 'maths')
      .map(({ id, name }) => ({ id, name })),
  'Game/vorlslamCompetitorsInBand': (call: Call<{ bandId: number }>) => {
    const band = call.world.bands.get(Number(call.body.bandId));
    // For an unknown band the filter lets nobody through, and the reply is an empty list.
    return others(call)
      .filter(({ bandIds }) => band && bandIds.includes(band.id))
      .map(competitor);
  },
  'Game/vorlslamTeachers': (call: OfUser) => others(call).filter(isTeacher).map(competitor),
  'Game/vorlslamCompetitors': (call: OfUser) => {
    const allowed = opponentsOf(call);
    return {
      students: allowed.filter((user) => !isTeacher(user)).map(competitor),
      teachers: allowed.filter(isTeacher).map(competitor),
    };
  },

  'Game/vorlslam': ({ world, me, body }: Call<{ vorlslamId: number }>) => {
    const entry = challengesOf(world).get(Number(body.vorlslamId));
    // Only the two players get to see a challenge. For anyone else the answer is null, the same as
    // for an unknown id.
    const mine = entry && [entry.challenger.userId, entry.challengee.userId].includes(me.id);
    return mine ? challengeRecord(world, entry) : null;
  },
  'Game/userNewChallenges': (call: OfUser) => listed(call, 'new').map((entry) => challengeRecord(call.world, entry)),
  'Game/vorlslamsPaginated': (call: Call<{ page: number; limit: number; filter: string }>) => {
    const { page, limit, filter } = call.body;
    const all = listed(call, filter);
    return {
      vorlslams: all.slice((page - 1) * limit, page * limit).map((entry) => challengeRecord(call.world, entry)),
      length: all.length,
    };
  },
  'Game/newVorlslam': (call: Call<{ opponentId: (number | string)[] | number | string; data: string[] }>) => {
    const { world, me, body } = call;
    // One id and a list of ids both end up as a flat list of numbers.
    const ids = [body.opponentId].flat().map(Number);
    // Serves as the permission check and as the lookup for the opponents below.
    const allowed = new Map((isTeacher(me) ? others(call) : opponentsOf(call)).map((user) => [user.id, user]));
    // A pupil challenges one at a time.
    const isRefused = ids.some((id) => !allowed.has(id)) || (!isTeacher(me) && ids.length > 1);
    // All checks come before the first challenge is made, so one id that isn't allowed means that
    // none is created. The setting 'none' stops teachers too, and is tested here because
    // opponentsOf doesn't look for it.
    if (isRefused || restrictionOf(call).overall === 'none') throw new Refusal(403, { error: 'notAllowed' });
    return ids.map((id) => challengeRecord(world, challenge(world, me, allowed.get(id)!, body.data)));
  },
  'Game/userUpdateVorlslams': ({ world, me, body }: Call<{ vorlslamIds: (number | string)[]; data: string[] }>) =>
    body.vorlslamIds.flatMap((id) => {
      const entry = challengesOf(world).get(Number(id));
      // Only the challenged player can answer. Other ids, including unknown ones, are left out of
      // the reply without an error.
      if (entry?.challengee.userId !== me.id) return [];
      answerChallenge(entry, body.data);
      return [challengeRecord(world, entry)];
    }),
  'Game/deleteVorlslams': adult(({ world, orgOf, body }: Call<{ orgId: number; vorlslamIds: number[] }>) => {
    const org = orgOf(body.orgId);
    for (const id of body.vorlslamIds) {
      if (challengesOf(world).get(Number(id))?.orgId === org.id) challengesOf(world).delete(Number(id));
    }
    return { ok: true };
  }),
};
