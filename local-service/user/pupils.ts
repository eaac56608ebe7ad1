/*
 * Answers the calls by which adults manage pupils and other users of a school or family: adding,
 * editing, deleting, restoring, resetting and exporting. Handlers find their targets through
 * userOf and orgOf of the call, change the user records in place, and leave the larger changes to
 * the helpers of the world. School and family paths share the same add and edit handlers, so a
 * change to one of these affects both.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, FileReply, adult } from '#local/http/calls';
import { csv, pdf } from '#local/http/documents';
import { randomVorlname } from '#local/demo/names';
import { editPerson, newPupil, nextYear, type PersonForm, setBand } from '#local/world/people';
import { Random } from '#local/demo/random';
import { type BandType, type User } from '#local/world/records';
import { pupilDetail, pupilRecord } from '#local/world/summary';

/**
 * Deleting just marks the user. The record stays where it is, and the restore call takes the mark
 * off again.
 */
const remove = (user: User) => {
  user.deleted = true;
  return user.id;
};

/** Sets parts of a pupil's play back to the start. No screen asks for it yet, so the names of the parts are a guess. */
function resetPlay(user: User, reset: Record<string, boolean>): void {
  // The first name that is present decides, even when it is false, because ?? passes over null and
  // undefined alone. With { heatmap: false, all: true } the skill and the answers stay, while
  // games and coins are reset.
  if (reset['heatmap'] ?? reset['stats'] ?? reset['all']) {
    user.skill = null;
    user.questionCache = undefined;
  }
  // 'stats' covers this part and the heatmap, but not the coins. The certificates go together with
  // the games.
  if (reset['games'] ?? reset['stats'] ?? reset['all']) {
    user.games = [];
    user.certificates = undefined;
  }
  // Both the balance and the running total go to zero, so they stay in step.
  if (reset['coins'] ?? reset['all']) user.coins = user.totalCoins = 0;
}

/**
 * The pupil is found by the id in the body, not by the path, which is why one handler can serve
 * paths of different shapes. The body must therefore carry an id.
 */
const edit = adult(({ world, userOf, body }: Call<PersonForm>) =>
  pupilRecord(world, editPerson(world, userOf(body.id!), body)),
);
/**
 * The organisation comes from the path, so the new pupil belongs to it whatever the body says
 * about one.
 */
const add = adult(({ world, orgOf, params, body }: Call<PersonForm>) =>
  pupilRecord(world, newPupil(world, orgOf(params['orgId']).id, body)),
);
const deleteById = adult(({ userOf, params }) => ({ deleted: remove(userOf(params['id'])) }));

export const pupils: Calls = {
  'GET school/:orgId/pupil/:id': adult(({ world, userOf, params }) => pupilDetail(world, userOf(params['id']))),
  'POST school/:orgId/pupil/edit': edit,
  'POST school/:orgId/pupil/add': add,
  'POST school/:orgId/pupil/withdraw': adult(
    ({ world, userOf, body }: Call<{ userIds: number[]; classType: BandType }>) => {
      for (const id of body.userIds) setBand(world, userOf(id), body.classType, null);
      return { ok: true };
    },
  ),
  'DELETE school/:orgId/pupil': adult(({ userOf, query }) => ({
    deleted: (JSON.parse(query['studentIds'] ?? '[]') as number[]).map((id) => remove(userOf(id))),
  })),

  'POST family/:orgId/student': add,
  'POST family/:orgId/student/edit': edit,
  'DELETE family2/:orgId/student/:id': deleteById,
  'DELETE family2/:orgId/teacher/:id': deleteById,

  'GET user/formData': () => ({
    genders: ['m', 'f', 'n'],
    yeargroups: Array.from({ length: 13 }, (_, year) => `Year ${year}`),
  }),
  'GET user/vorlnames': ({ world, query }) => {
    // The clock is the seed, so the suggestions change from one moment to the next. The count is
    // capped at 50. A missing, zero or unreadable count gives 6 names, and a negative one gives an
    // empty list.
    const random = new Random(world.now());
    return Array.from({ length: Math.min(50, Number(query['count']) || 6) }, () => randomVorlname(random));
  },
  'POST user/updateGender/:id': adult(({ userOf, params, body }: Call<{ gender: User['gender'] }>) => {
    userOf(params['id']).gender = body.gender;
    return { ok: true };
  }),
  'POST user/deleteUsers': adult(({ userOf, body }: Call<{ userIds: number[] }>) => ({
    deleted: body.userIds.map((id) => remove(userOf(id))),
  })),
  'POST user/restoreDeletedUsers': adult(({ userOf, body }: Call<{ userIds: number[] }>) => {
    for (const id of body.userIds) userOf(id).deleted = false;
    return { ok: true };
  }),
  'POST user/incrementYeargroup': adult(({ userOf, body }: Call<number[]>) => {
    for (const id of body) nextYear(userOf(id));
    return { ok: true };
  }),
  'POST user/resetUsers': adult(({ userOf, body }: Call<{ userIds: number[]; reset: Record<string, boolean> }>) => {
    for (const id of body.userIds) resetPlay(userOf(id), body.reset);
    return { ok: true };
  }),
  'POST user/parentLetters': adult(({ userOf, body }: Call<{ userIds: number[] }>) => {
    // One line for each id, in the order in which the ids were sent. An id sent twice gets two
    // lines.
    const lines = body.userIds.map((id) => {
      const { firstName, lastName, username } = userOf(id);
      return `${firstName} ${lastName} signs in as ${username}.`;
    });
    return new FileReply(pdf('Letters to parents', lines), 'application/pdf');
  }),
  'GET org/:orgId/userNames': adult(({ world, orgOf, params }) =>
    world
      .usersOf(orgOf(params['orgId']).id)
      .map(({ username }) => username)
      .filter(Boolean),
  ),
  'GET org/:orgId/userSearch': adult(({ world, orgOf, params, query }) =>
    searchPeople(world.usersOf(orgOf(params['orgId']).id), query['search']).map((user) => pupilRecord(world, user)),
  ),
  'GET org/:orgId/teacherscsv': adult(({ world, orgOf, params }) => {
    // Everybody who isn't a student is exported, whatever their other role.
    const teachers = world.usersOf(orgOf(params['orgId']).id).filter(({ role }) => role !== RoleId.Student);
    const rows = teachers.map(({ salutation, firstName, lastName, email }) => ({
      salutation,
      firstName,
      lastName,
      email,
    }));
    return new FileReply(csv(rows), 'text/csv');
  }),
};

/**
 * Finds people by a part of their full name, username or email, regardless of case and of spaces
 * around the text. First and last name are joined, so "ann le" finds Ann Lee. An empty or missing
 * search matches everybody, since every string includes the empty one.
 */
export function searchPeople(users: readonly User[], search = ''): User[] {
  const text = search.trim().toLowerCase();
  return users.filter(({ firstName, lastName, username, email }) =>
    [`${firstName} ${lastName}`, username, email].some((name) => name.toLowerCase().includes(text)),
  );
}
