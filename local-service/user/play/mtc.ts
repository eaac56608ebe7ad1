/*
 * Keeps who is enrolled for the check and reports how far they are. An entry in the `mtc` table
 * means enrolment and holds the access flag and the government score. Progress and the check's own
 * score are worked out on request from the user's games marked `isCheck` and the `mtcWarmup`
 * setting, so changing those changes the reports at once. The listings for a school, a trust and
 * the staff share results(), and the legacy calls work on the same entries and school fields.
 */
import { type Call, type Calls, adult, open, staff } from '#local/http/calls';
import { answersOf, gamesOf } from '#local/play/games';
import { type Org, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** A pupil's place in the practice of the national check. */
interface Entry {
  /**
   * The user's id, which is also the key of the entry in the table.
   */
  readonly id: number;
  accessArr: boolean;
  /** The score of the check itself, which the school learns from the government. */
  government: number | null;
}

export const entries = (world: World) => world.table<Entry>('mtc');

/** The pupil's Soundcheck game that counted as the check. */
const check = (user: User) => user.games.findLast(({ isCheck }) => isCheck);

/** How far the pupil is: 0 not begun, 50 warmed up, 100 done. */
function progressOf(user: User): number {
  // A marked check outweighs the warm-up, so a pupil who skipped the warm-up still stands at 100.
  if (check(user)) return 100;
  return user.settings['mtcWarmup'] === undefined ? 0 : 50;
}

export function mtcStatus(world: World, user: User) {
  const org = world.orgs.get(user.orgId)!;
  const entry = entries(world).get(user.id);
  // Without an entry the progress is 0, even if a warm-up or check from an earlier enrolment is
  // still on record.
  const progress = entry ? progressOf(user) : 0;
  return {
    active: Boolean(entry && org.settings['mtcLive'] && progress < 100),
    progress,
    accessArr: entry?.accessArr ?? false,
    isMtcOrg: org.products.mtc,
  };
}

/**
 * Gives one row for each enrolled user of the school. Returning an empty array from flatMap drops
 * the others, so a school where nobody is enrolled yields an empty list.
 */
function results(world: World, org: Org) {
  return world.usersOf(org.id).flatMap((user) => {
    const entry = entries(world).get(user.id);
    if (!entry) return [];
    const { id, firstName, lastName, yeargroup, bandIds } = user;
    // Null means that no check was taken, which keeps it apart from a check with 0 correct.
    const score = check(user)?.correct ?? null;
    return [{ ...entry, id, firstName, lastName, yeargroup, bandIds, score, progress: progressOf(user) }];
  });
}

type OfUsers = Call<{ userIds: number[] }>;

/**
 * Enrolling someone again replaces the entry, which puts accessArr back to false and government
 * back to null. The ids go through userOf one at a time, so if it throws halfway, the users before
 * that one stay enrolled.
 */
function enrol({ world, userOf }: Call, ids: readonly number[]): void {
  for (const id of ids) entries(world).set(userOf(id).id, { id: Number(id), accessArr: false, government: null });
}

export const mtc: Calls = {
  'GET mtc/student/:id/status': ({ world, userOf, params }) => mtcStatus(world, userOf(params['id'])),
  'GET mtc/thumbnail': open(() => ({ url: null })),

  'GET mtc/org/:id': adult(({ world, orgOf, params }) => {
    const org = orgOf(params['id']);
    return { enrolled: org.products.mtc, live: org.settings['mtcLive'] === true, users: results(world, org) };
  }),
  'POST mtc/org/:id': adult(({ orgOf, params }) => {
    orgOf(params['id']).products.mtc = true;
    return { ok: true };
  }),
  'DELETE mtc/org/:id': adult(({ orgOf, params }) => {
    orgOf(params['id']).products.mtc = false;
    return { ok: true };
  }),
  'PATCH mtc/org/:id': adult(({ orgOf, params, body }: Call<{ live?: boolean }>) => {
    const { settings } = orgOf(params['id']);
    // A body without `live` changes nothing and just reads the current state. An explicit false
    // does switch it off.
    if (body.live !== undefined) settings['mtcLive'] = body.live;
    return { live: settings['mtcLive'] === true };
  }),
  'GET mtc/org/:id/gvt-upload-context': adult(({ world, orgOf, params }) => ({
    users: results(world, orgOf(params['id'])),
  })),

  'POST mtc/users': adult((call: OfUsers) => {
    enrol(call, call.body.userIds);
    return { ok: true };
  }),
  'PATCH mtc/users/unenroll': adult(({ world, userOf, body }: OfUsers) => {
    // Only the entry goes. The warm-up setting and the marked game stay with the user, so a later
    // enrolment starts from the progress they give.
    for (const id of body.userIds) entries(world).delete(userOf(id).id);
    return { ok: true };
  }),
  'PATCH mtc/users': adult(({ world, userOf, body }: Call<{ userIds: number[]; accessArr?: boolean }>) => {
    for (const id of body.userIds) {
      const entry = entries(world).get(userOf(id).id);
      // Users who aren't enrolled are passed over, since changing the flag must not enrol them.
      if (entry && body.accessArr !== undefined) entry.accessArr = body.accessArr;
    }
    return { ok: true };
  }),
  /** Lets pupils take the warm-up, the check itself (`oumtc`) or both anew. */
  'PATCH mtc/users/reset/:targetId': adult(
    ({ userOf, body }: Call<{ userIds: number[]; warmup: boolean; oumtc: boolean }>) => {
      for (const id of body.userIds) {
        const user = userOf(id);
        // The key has to be removed, not set to 0, because progressOf takes any defined value as a
        // finished warm-up.
        if (body.warmup) delete user.settings['mtcWarmup'];
        // The games stay in the history and only lose their mark. The score then becomes null, and
        // progress falls to 50 if the warm-up is kept or to 0 if both are reset.
        if (body.oumtc) user.games = user.games.map((game) => ({ ...game, isCheck: false }));
      }
      return { ok: true };
    },
  ),
  'GET mtc/users/results/:id': adult(({ world, orgOf, params }) => results(world, orgOf(params['id']))),
  'PATCH mtc/users/government-results/:id': adult(
    ({ world, userOf, body }: Call<{ results: { userId: number; score: number }[] }>) => {
      for (const { userId, score } of body.results) {
        const entry = entries(world).get(userOf(userId).id);
        // The score goes into the entry, apart from the check's own score, so that results() can
        // show the two side by side.
        if (entry) entry.government = score;
      }
      return { ok: true };
    },
  ),
  'GET mtc/results/:id': adult(({ world, orgOf, params }) => results(world, orgOf(params['id']))),
  'GET mtc/analysisData/:id': adult(({ world, orgOf, params }) => results(world, orgOf(params['id']))),
  'GET mtc/trust/summary/:id': adult(({ world, orgOf, params }) => {
    const trust = orgOf(params['id']);
    // The trust is an org itself, and its schools are those whose trustId points to it.
    const schools = [...world.orgs.values()].filter(({ trustId }) => trustId === trust.id);
    return schools.map((school) => ({ id: school.id, name: school.name, users: results(world, school) }));
  }),
  'GET mtc/trust/results/:trustId/:year': adult(({ world, orgOf, params }) => results(world, orgOf(params['trustId']))),
  'GET mtc/user/:id/soundchecks': adult(({ userOf, params }) =>
    gamesOf(userOf(params['id']), 'c').map(({ id, start, correct }) => ({ id, ts: start, score: correct })),
  ),
  'GET mtc/user/:id/:year/results': adult(({ userOf, params }) => {
    const user = userOf(params['id']);
    const game = check(user);
    // Null tells that no game is marked as the check.
    return game ? { score: game.correct, answers: answersOf(user, game) } : null;
  }),
  'PATCH mtc/user/:id/soundcheck/:gameId/event/:eventId': adult(({ userOf, params }) => {
    const user = userOf(params['id']);
    // Moves the mark: the chosen game gets it and the others lose it. With games 3 and 7 and a
    // gameId of "7", game 3 becomes false and 7 true. An id that matches no game leaves none
    // marked.
    user.games = user.games.map((game) => ({ ...game, isCheck: game.id === Number(params['gameId']) }));
    return { ok: true };
  }),
  'GET mtc/admin/years': staff(({ world }) => [new Date(world.now()).getUTCFullYear()]),
  'GET mtc/admin/results': staff(({ world }) => [...world.orgs.values()].flatMap((org) => results(world, org))),
  'POST mtc/admin/results/recalculate': staff(() => ({ ok: true })),
};

/** The same calls under their older names. */
export const legacyMtc: Calls = {
  'Mtc/activeUser': ({ world, userOf, body }: Call<{ userId: number }>) => mtcStatus(world, userOf(body.userId)),
  'Mtc/status3': adult(({ world, orgOf, body }: Call<{ orgId: number }>) => results(world, orgOf(body.orgId))),
  'Mtc/list': adult(({ world, orgOf, body }: Call<{ orgId: number }>) => results(world, orgOf(body.orgId))),
  'Mtc/enrollOrg': adult(({ orgOf, body }: Call<{ orgId: number; enrolled: boolean }>) => {
    orgOf(body.orgId).products.mtc = body.enrolled;
    return { ok: true };
  }),
  'Mtc/makeLiveOrg': adult(({ orgOf, body }: Call<{ orgId: number; live: boolean }>) => {
    orgOf(body.orgId).settings['mtcLive'] = body.live;
    return { ok: true };
  }),
  'Mtc/enrollPupils': adult((call: Call<{ pupils: (number | { id: number })[] }>) => {
    // The list may mix plain ids and objects, so [4, { id: 9 }] becomes [4, 9] before enrol sees
    // it.
    enrol(
      call,
      call.body.pupils.map((pupil) => (typeof pupil === 'object' ? pupil.id : pupil)),
    );
    return { ok: true };
  }),
};
