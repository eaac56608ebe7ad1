/*
 * Runs the battles between groups of a school: searching, scoring, editing, copying and deleting
 * them, alone or as a series, and keeping the custom groups that can take part. Handlers turn the
 * ids they get into records through `battleOf` and `groupOf`, which also resolve the organisation
 * that owns the record. Dates and groups that a client sends for a battle pass `checked` before
 * the functions of `battle-series` apply them. Battles and custom groups live in tables of the
 * world, and edits to a group change the stored object in place.
 */
import {
  type Competition,
  type CompetitionPayload,
  CompetitionStatus,
  type CompetitionUserScore,
} from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult, staff } from '#local/http/calls';
import { migrateBandBattles } from '#local/play/band-battles';
import * as series from '#local/play/battle-series';
import {
  type Battle,
  battleFor,
  battles,
  groupScores,
  hidesResults,
  type PlayerGroup,
  playerGroups,
  sideOf,
  sidesOf,
  userScores,
} from '#local/play/battles';
import { appearance } from '#local/world/classmates';
import { type User } from '#local/world/records';

const pageSize = 10;
const day = 86_400_000;
const base = 'recurringCompetitions/:org';

type Payload = Call<CompetitionPayload>;
type GroupForm = Call<{ name?: string; userIds?: number[] }>;

/**
 * Takes the id from the path unless the caller passes one, as calls with an id in the body do. The
 * battle must be found first, since it names the organisation to resolve.
 */
function battleOf(call: Call, id: unknown = call.params['id']): Battle {
  const battle = battles(call.world).get(Number(id));
  if (!battle) throw new Refusal(404, { message: 'This battle does not exist any more.' });
  call.orgOf(battle.orgId);
  return battle;
}

function groupOf(call: Call): PlayerGroup {
  const group = playerGroups(call.world).get(Number(call.params['group']));
  if (!group) throw new Refusal(404, { message: 'This group does not exist any more.' });
  call.orgOf(group.orgId);
  return group;
}

/** Whoever has left the school since is no member any more. */
const membersOf = (call: Call, { orgId, userIds }: PlayerGroup): User[] =>
  call.world.usersOf(orgId).filter(({ id }) => userIds.includes(id));

const remove = (call: Call, gone: readonly Battle[]) => {
  series.removeBattles(call.world, gone);
  return { ok: true };
};

/**
 * Stands before the series functions that take a payload. Missing `groups` pass, as an edit may
 * leave them alone, but the call that creates a battle fills in an empty list first, so a new
 * battle without groups is refused. The negated comparison also catches a missing time:
 * `Number(undefined)` is NaN, and no comparison with NaN holds.
 */
function checked(payload: CompetitionPayload): CompetitionPayload {
  const { groups, startTs, endTs } = payload;
  if (groups && groups.length < 2) throw new Refusal(400, { message: 'A battle needs at least two groups.' });
  if (!(Number(startTs) < Number(endTs))) throw new Refusal(400, { message: 'A battle must end after it starts.' });
  return payload;
}

/**
 * Changes the name and the icon and nothing else; whatever the payload lacks stays as it was.
 * `battle.settings` becomes a new object, so a battle that shared the old one doesn't change with
 * it.
 */
function rename(battle: Battle, { name, settings }: CompetitionPayload): void {
  battle.name = name ?? battle.name;
  battle.settings = { ...battle.settings, iconName: settings?.iconName ?? battle.settings.iconName };
}

function changeOne(call: Payload) {
  series.changeBattle(battleOf(call), checked(call.body));
  return { ok: true };
}

function list(call: Call, all: readonly Battle[]) {
  const { query } = call;
  // A missing status becomes NaN, matches none of the cases below and so lists the battles that
  // are running now.
  const status = Number(query['status']);
  const now = call.world.now();
  const [from, to] = [Number(query['startTs'] ?? 0), Number(query['endTs'] ?? Infinity)];
  // A battle includes its start but not its end, so at the moment of `endTs` it is past. The
  // custom span takes battles that overlap it: one that runs from 5 to 10 is in a span from 8 to
  // 20, but not in one from 10 to 20.
  const inStatus = ({ startTs, endTs }: Battle) => {
    if (status === CompetitionStatus.Upcoming) return startTs > now;
    if (status === CompetitionStatus.Past) return endTs <= now;
    if (status === CompetitionStatus.Custom) return startTs < to && endTs > from;
    return startTs <= now && endTs > now;
  };
  // Upcoming battles begin with the next to start, the others with the latest.
  const order = status === CompetitionStatus.Upcoming ? 1 : -1;
  const found = all
    .filter((battle) => inStatus(battle))
    .filter(({ settings }) => !query['battleType'] || settings.battleType === Number(query['battleType']))
    .sort((one, other) => order * (one.startTs - other.startTs));
  // If the battle to scroll to is in the list, its page replaces the one asked for: index 23 is on
  // page 2, which holds the indexes 20 to 29. Otherwise `findIndex` gives -1 and `offset` decides,
  // which counts pages from 0 and not entries.
  const wanted = found.findIndex(({ id }) => id === Number(query['autoScrollBattleId']));
  const page = wanted >= 0 ? Math.floor(wanted / pageSize) : Number(query['offset'] ?? 0);
  const data = found.slice(page * pageSize, (page + 1) * pageSize);
  return { data: data.map((battle) => battleFor(call.world, battle, call.me)), total: found.length, page };
}

const battlesOf = (call: Call) => {
  const { id } = call.orgOf(call.params['org']);
  return [...battles(call.world).values()].filter(({ orgId }) => orgId === id);
};

/**
 * `bandId` is the first of the user's classes, or null without one. Any role other than student
 * goes out as teacher.
 */
const member = (user: User) => ({
  id: user.id,
  user_id: user.id,
  firstName: user.firstName,
  lastName: user.lastName,
  bandId: user.bandIds[0] ?? null,
  yeargroup: user.yeargroup || null,
  gender: user.gender,
  roleId: user.role === RoleId.Student ? RoleId.Student : RoleId.Teacher,
});

/** One row for each of the user's classes. */
const memberInClasses = (user: User) =>
  user.bandIds.length ? user.bandIds.map((bandId) => ({ ...member(user), bandId })) : [member(user)];

/**
 * Builds a handler from either scoring function, so that both refuse hidden results in the same
 * way before a score is worked out.
 */
const scores = (score: typeof userScores | typeof groupScores) => (call: Call) => {
  const battle = battleOf(call);
  if (hidesResults(battle, call.me)) throw new Refusal(403, { message: 'The results are hidden.' });
  // A missing or empty time becomes undefined, not NaN or 0, which leaves that end of the span to
  // the scoring function.
  const [from, to] = [call.query['startTs'], call.query['endTs']].map((ts) => (ts ? Number(ts) : undefined));
  return { results: score(call.world, battle, from, to) };
};

/** The scores of players. Pupils get names as the school's format allows, and nothing about hidden pupils. */
function playerScores(call: Call) {
  const { results } = scores(userScores)(call) as { results: CompetitionUserScore[] };
  if (call.me.role !== RoleId.Student) return { results };
  return {
    results: results.map((row) => {
      // Names are adapted for pupils' rows alone; rows of adults go out as they were scored.
      if (row.roleId !== RoleId.Student) return row;
      const { first_name, last_name, vorlname, image } = appearance(call, call.world.users.get(row.userId)!);
      return { ...row, firstName: first_name, lastName: last_name, vorlname, avatar: image };
    }),
  };
}

/** Calls about battles between the groups of a school. */
export const competitions: Calls = {
  [`GET ${base}/search`]: adult((call: Call) => list(call, battlesOf(call))),
  // Not limited to adults, as it lists just the battles in which the user has a side.
  [`GET ${base}/searchForUser`]: (call: Call) =>
    list(
      call,
      battlesOf(call).filter((battle) => sideOf(call.world, call.me, battle)),
    ),
  [`GET ${base}/ungenderedUsers`]: adult((call: Call) =>
    call.world
      .usersOf(call.orgOf(call.params['org']).id)
      .filter(({ role, gender }) => role === RoleId.Student && !gender)
      .flatMap(memberInClasses),
  ),
  [`GET ${base}/stats/:id`]: adult((call: Call) => {
    // Players with a total of 0 don't count towards the average: totals of 30, 10 and 0 give two
    // users, a total of 40 and an average of 20. `maxScore` reads the first row, so it depends on
    // `userScores` putting the best player first.
    const { results } = scores(userScores)(call) as { results: ReturnType<typeof userScores> };
    const total = results.reduce((sum, row) => sum + row.total, 0);
    const userCount = results.filter((row) => row.total).length;
    return {
      userCount,
      total,
      maxScore: results[0]?.total ?? 0,
      userAvg: userCount ? Math.round(total / userCount) : 0,
    };
  }),

  [`GET ${base}/customGroups`]: adult((call: Call) => {
    const { id } = call.orgOf(call.params['org']);
    // A group counts as active while a battle with it hasn't ended, which includes battles that
    // are yet to begin.
    const now = call.world.now();
    return [...playerGroups(call.world).values()]
      .filter(({ orgId }) => orgId === id)
      .map((group) => ({
        id: group.id,
        name: group.name,
        users: membersOf(call, group).map(member),
        hasActiveCompetition: battlesOf(call).some(
          ({ endTs, groups }) => endTs > now && groups.some(({ customGroupId }) => Number(customGroupId) === group.id),
        ),
      }));
  }),
  [`GET ${base}/customGroups/orgUsers`]: adult((call: Call) =>
    call.world.usersOf(call.orgOf(call.params['org']).id).flatMap(memberInClasses),
  ),
  [`POST ${base}/customGroups`]: adult((call: GroupForm) => {
    const { name = '', userIds = [] } = call.body;
    const id = call.world.nextId();
    playerGroups(call.world).set(id, { id, orgId: call.orgOf(call.params['org']).id, name, userIds });
    return { id, name };
  }),
  [`GET ${base}/customGroups/:group/users`]: adult((call: Call) => membersOf(call, groupOf(call)).map(member)),
  [`PATCH ${base}/customGroups/:group`]: adult((call: GroupForm) => {
    groupOf(call).name = call.body.name ?? groupOf(call).name;
    return { ok: true };
  }),
  [`DELETE ${base}/customGroups/:group`]: adult((call: Call) => {
    playerGroups(call.world).delete(groupOf(call).id);
    return { ok: true };
  }),
  [`PATCH ${base}/customGroups/:group/updateUsers`]: adult((call: GroupForm) => {
    Object.assign(groupOf(call), call.body);
    return { ok: true };
  }),
  [`POST ${base}/customGroups/:group/users`]: adult((call: GroupForm) => {
    const group = groupOf(call);
    group.userIds = [...new Set([...group.userIds, ...(call.body.userIds ?? [])])];
    return { ok: true };
  }),
  [`POST ${base}/customGroups/:group/users/:user`]: adult((call: Call) => {
    const group = groupOf(call);
    group.userIds = [...new Set([...group.userIds, call.userOf(call.params['user']).id])];
    return { ok: true };
  }),
  [`DELETE ${base}/customGroups/:group/users/:user`]: adult((call: Call) => {
    const group = groupOf(call);
    // Works on the id alone, without looking up the user, so the call doesn't depend on that user
    // still being found.
    group.userIds = group.userIds.filter((id) => id !== Number(call.params['user']));
    return { ok: true };
  }),

  /**
   * Copies one battle, without its series. If the original is over, the copy has the same length and begins on the next
   * possible day.
   */
  [`POST ${base}/duplicate`]: adult((call: Call<Competition>) => {
    const original = battleOf(call, call.body.id);
    const { startTs, endTs } = original;
    // Whole days are added, which keeps the distance to the original a multiple of 24 hours. A
    // battle that began 2.3 days ago and is over moves by 3 days, so the copy begins 0.7 days from
    // now. One that isn't over yet keeps its dates.
    const shift = endTs < call.world.now() ? Math.ceil((call.world.now() - startTs) / day) * day : 0;
    const copy = { ...original, startTs: startTs + shift, endTs: endTs + shift, recurringPeriod: null };
    // 23 characters and the seven of the ending keep the copy's name within 30.
    const name = `${original.name.slice(0, 23)} (copy)`;
    return series.addBattle(call.world, original.orgId, { ...copy, name }, call.me);
  }),
  [`POST ${base}/bulkUpdateNames`]: staff((call: Call<{ ids: number[]; name: string }>) => {
    // `map` finds all battles before the loop starts, so one unknown id refuses the call with no
    // name changed.
    for (const battle of call.body.ids.map((id) => battleOf(call, id))) battle.name = call.body.name;
    return { ok: true };
  }),
  /** Takes a battle out of its series, as it now has dates of its own. */
  [`POST ${base}/replaceRecurringInstance/:id`]: adult((call: Call<{ newCompetition: CompetitionPayload }>) => {
    const battle = battleOf(call);
    series.changeBattle(battle, checked(call.body.newCompetition));
    series.leaveSeries(call.world, battle);
    return { ok: true };
  }),
  [`POST ${base}/deleteRecurringInstance/:id`]: adult((call: Call) => remove(call, [battleOf(call)])),
  [`DELETE ${base}/deleteCurrentAndUpcoming/:id`]: adult((call: Call) => {
    const battle = battleOf(call);
    // Takes the battle itself and those of its series that begin at the same time or later;
    // earlier ones stay.
    return remove(
      call,
      series.seriesOf(call.world, battle).filter(({ startTs }) => startTs >= battle.startTs),
    );
  }),
  [`DELETE ${base}/deleteAllUpcoming/:id`]: adult((call: Call) => {
    const battle = battleOf(call);
    // The strict comparison keeps the battle itself, unlike in `deleteCurrentAndUpcoming`.
    return remove(
      call,
      series.seriesOf(call.world, battle).filter(({ startTs }) => startTs > battle.startTs),
    );
  }),
  [`DELETE ${base}/deleteAll/:id`]: adult((call: Call) => remove(call, series.seriesOf(call.world, battleOf(call)))),
  [`PATCH ${base}/updateRecurringInstance/:id`]: adult(changeOne),
  [`PATCH ${base}/updateRecurringInstanceInfo/:id`]: adult((call: Payload) => {
    rename(battleOf(call), call.body);
    return { ok: true };
  }),
  [`PATCH ${base}/updateAllRecurring/:id`]: adult((call: Payload) => {
    series.changeSeries(call.world, battleOf(call), checked(call.body));
    return { ok: true };
  }),
  /** Renames a battle. With the id of a series, all its battles are renamed. */
  [`PATCH ${base}/updateInfo/:id`]: adult((call: Payload) => {
    // The id may be that of a series or of a single battle. Battles that have it as
    // `recurringParentId` are looked for first; if there are none, it is taken as the id of a
    // battle.
    const whole = battlesOf(call).filter(({ recurringParentId }) => recurringParentId === Number(call.params['id']));
    for (const battle of whole.length ? whole : [battleOf(call)]) rename(battle, call.body);
    // Applies to a single battle and not to a series. A payload without `hideResults` turns the
    // hiding off, since `Boolean(undefined)` is false.
    if (!whole.length) battleOf(call).hideResults = Boolean(call.body.hideResults);
    return { ok: true };
  }),

  [`POST ${base}`]: adult((call: Payload) =>
    series.addBattle(call.world, call.orgOf(call.params['org']).id, checked({ groups: [], ...call.body }), call.me),
  ),
  [`GET ${base}/:id`]: (call: Call) => {
    const battle = battleOf(call);
    return { ...battleFor(call.world, battle, call.me), groups: sidesOf(call.world, battle) };
  },
  [`PATCH ${base}/:id`]: adult(changeOne),
  [`DELETE ${base}/:id`]: adult((call: Call) => remove(call, [battleOf(call)])),
  [`GET ${base}/:id/groups`]: (call: Call) => sidesOf(call.world, battleOf(call)),
  [`GET ${base}/:id/recurringScores/users`]: playerScores,
  [`GET ${base}/:id/recurringScores/users/cache`]: playerScores,
  [`GET ${base}/:id/recurringScores/groups`]: scores(groupScores),
  [`GET ${base}/:id/recurringScores/groups/cache`]: scores(groupScores),

  'GET competitions/:org/orgGroups': adult((call: Call) => {
    const orgId = call.orgOf(call.params['org']).id;
    const pupils = call.world.usersOf(orgId).filter(({ role }) => role === RoleId.Student);
    const groups = [...playerGroups(call.world).values()].filter((group) => group.orgId === orgId);
    // Three kinds of rows share one list and are told apart by the field they carry: `bandId`,
    // `yeargroup` or `customGroupId`. The same pupil can count in several rows, so the counts
    // needn't add up to the size of the school.
    return [
      ...call.world.bandsOf(orgId).map((band) => ({ bandId: band.id, userCount: call.world.pupilsOf(band).length })),
      ...[...new Set(pupils.map(({ yeargroup }) => yeargroup))].map((yeargroup) => ({
        yeargroup,
        userCount: pupils.filter((pupil) => pupil.yeargroup === yeargroup).length,
      })),
      ...groups.map((group) => ({
        customGroupId: group.id,
        userCount: membersOf(call, group).length,
        userNames: membersOf(call, group)
          .map(({ firstName }) => firstName)
          .join(','),
      })),
    ];
  }),
  'POST migration/band-battles/migrate-organisation/:org': adult((call: Call) => ({
    migrated: migrateBandBattles(call.world, call.orgOf(call.params['org']).id),
  })),
};
