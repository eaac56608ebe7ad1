/*
 * Answers the calls of the sibling product: reports, accounts, players and administration.
 * Progress is not stored; `story` works it out from a pupil's id whenever a report is asked for.
 * Both graphql routes lead to `report`, which chooses the pupils, makes one row for each and
 * shapes the rows by the name of the query. What the other calls change is kept in the settings of
 * the organisation or user and in the `access.cogwick` flag, and clearing that flag takes a pupil
 * out of later reports.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { Random } from '#local/demo/random';
import type { User } from '#local/world/records';
import { type World } from '#local/world/world';

const stages = ['Harbour', 'Clock Tower', 'Windmill', 'Lighthouse', 'Observatory'];
/**
 * Levels in each stage, so the five stages have 60 levels together.
 */
const levels = 12;

/** How far a pupil has come in the sibling product. It depends on the id alone, so it is the same at every start. */
function story({ id }: User, now: number) {
  // The figures are drawn one after another from this generator, so adding, removing or moving a
  // draw changes the ones after it for every pupil. Only `last_play_date` also depends on `now`,
  // from which it counts back.
  const random = new Random(id * 7);
  // Ends at 59, because 60 passed levels would give stage index 5, which has no name. With 30
  // passed, the stage index is 2, "Windmill", the current level is "Level 7" with id 31, and the
  // progress is 50.
  const passed = random.whole(0, stages.length * levels - 1);
  const stage = Math.floor(passed / levels);
  // A pupil who has passed no level has no correct answers either, and `accuracy` is then set to 0
  // instead of dividing 0 by 0. With 600 correct and 100 wrong answers it is 86.
  const correct = passed * random.whole(12, 25);
  const wrong = random.whole(0, passed * 4);
  return {
    progress: Math.round((passed / (stages.length * levels)) * 100),
    levels_passed: passed,
    recent_stage: { id: stage + 1, name: stages[stage], levels_count: levels },
    recent_level: { id: passed + 1, description: `Level ${(passed % levels) + 1}`, order: (passed % levels) + 1 },
    last_play_date: new Date(now - random.whole(0, 30) * 86_400_000).toISOString().slice(0, 10),
    correct_answers_total: correct,
    incorrect_answers_total: wrong,
    accuracy: correct ? Math.round((correct / (correct + wrong)) * 100) : 0,
    avg_level_attempts: random.whole(1, 4),
    number_of_minutes_played: passed * 6,
    number_of_days_played: Math.ceil(passed / 3),
    plays_count: passed * 2,
    score_total: correct * 10,
    rating_total: passed * 2,
    max_rating_levels_percentage: random.whole(20, 90),
    story_completed: false,
  };
}

const player = (world: World, user: User) => {
  // Only the first of the user's bands is shown as the class, whatever its type. If no band is
  // found, `class` is undefined and so drops out of the JSON.
  const band = world.bands.get(user.bandIds[0] ?? 0);
  return {
    id: user.id,
    dranvel_id: user.id,
    player_name: `Robo ${user.firstName}`,
    first_name: user.firstName,
    last_name: user.lastName,
    year: user.yeargroup,
    class: band && { id: band.id, name: band.name, dranvel_id: band.id },
  };
};

/**
 * Derived from `story`, so a figure added there reaches `mean` without a change here.
 */
type Report = ReturnType<typeof story>;

/** The mean of each number in some pupils' reports. */
function mean(reports: readonly Report[]): Record<string, number> {
  // The first report decides which fields are averaged; texts, objects and booleans are dropped.
  // Without reports there are no keys, so the result is an empty object and the division by the
  // length below never happens.
  const keys = Object.entries(reports[0] ?? {}).flatMap(([key, value]) =>
    typeof value === 'number' ? [key as keyof Report] : [],
  );
  return Object.fromEntries(
    keys.map((key) => [
      key,
      Math.round(reports.reduce((sum, report) => sum + Number(report[key]), 0) / reports.length),
    ]),
  );
}

/** Answers one report query; of its arguments only those that choose the pupils are read. */
function report(call: Call, query: string): Record<string, unknown> {
  // Takes the first word after the opening brace: `{ users(orgId: 5) { id } }` gives "users". Text
  // of another form, such as a query with a name before the brace, leaves the name empty and ends
  // in the refusal below.
  const [, name = ''] = /^\s*(?:query\s*)?\{\s*(\w+)/.exec(query) ?? [];
  // Reads an argument written into the query text, as one number or a list: `classIds: [4, 7]`
  // gives 4 and 7. A missing argument and an empty list both give undefined, which means no
  // restriction.
  const numbers = (key: string) =>
    (new RegExp(`\\b${key}:\\s*\\[?([\\d,\\s]+)`).exec(query)?.[1] ?? '').match(/\d+/g)?.map(Number);
  const { world } = call;
  // The first of these arguments that is present names the organisation; without one it is the
  // caller's own.
  const org = call.orgOf(numbers('dranvel_id')?.[0] ?? numbers('orgId')?.[0] ?? numbers('org_id')?.[0] ?? call.org.id);
  const players = numbers('player_dranvel_ids');
  const classIds = numbers('classIds');
  // Pupils must have access to the product. When both players and classes are given, a pupil has
  // to match both.
  const users = world
    .usersOf(org.id)
    .filter(
      ({ id, role, access, bandIds }) =>
        role === RoleId.Student &&
        access.cogwick &&
        (!players || players.includes(id)) &&
        (!classIds || bandIds.some((band) => classIds.includes(band))),
    );
  // The class and year reports average these same rows, so they agree with the individual reports
  // of the same pupils.
  const rows = users.map((user) => ({ user, report: story(user, world.now()) }));

  // The challenge mode queries give the same figures as the story mode ones, under their own name.
  switch (name) {
    case 'users':
      return { users: users.map((user) => player(world, user)) };
    case 'storyModeIndividualReports':
    case 'challengeModeIndividualReports':
      return { [name]: rows.map((row) => ({ player: player(world, row.user), ...row.report })) };
    case 'storyModeClassReports':
    case 'challengeModeClassReports':
      // Every band of the organisation gets an entry, even when none of the chosen pupils is in
      // it; its report is then an empty object. A pupil in two bands counts in both.
      return {
        [name]: world.bandsOf(org.id).map((band) => ({
          class_id: band.id,
          class_name: band.name,
          class_dranvel_id: band.id,
          report: mean(rows.filter(({ user }) => user.bandIds.includes(band.id)).map((row) => row.report)),
        })),
      };
    case 'storyModeYearGroupReports':
    case 'challengeModeYearGroupReports':
      // Unlike the classes, only year groups with at least one chosen pupil appear, in the order
      // in which they are first met.
      return {
        [name]: [...new Set(users.map(({ yeargroup }) => yeargroup))].map((year) => ({
          year,
          report: mean(rows.filter(({ user }) => user.yeargroup === year).map((row) => row.report)),
        })),
      };
    case 'certificates':
      return { certificates: rows.map((row) => ({ user: player(world, row.user), ...row.report })) };
    case 'stageAchievements':
      return {
        stageAchievements: rows.map(({ user, report: { recent_stage, last_play_date } }) => ({
          user: player(world, user),
          stage: recent_stage,
          achievedAt: last_play_date,
          class: player(world, user).class,
        })),
      };
    default:
      throw new Refusal(404, { error: 'unknownQuery' });
  }
}

export const cogwick: Calls = {
  'GET graphql': adult((call) => ({ data: report(call, call.query['query'] ?? '') })),
  'GET graphql/teacher': adult((call) => ({ data: report(call, call.query['query'] ?? '') })),

  'GET accounts/me': adult(({ org }) => ({
    data: [
      { dranvel_id: org.id, account_id: org.id, id: org.id, settings: JSON.stringify(org.settings['cogwick'] ?? {}) },
    ],
  })),
  'POST admin/accounts/store-settings': adult(({ orgOf, body }: Call<{ accountId: number; settings: string }>) => {
    const { settings } = orgOf(body.accountId);
    // The settings arrive as JSON text and are laid over the stored ones: a key that isn't sent
    // keeps its value, while a nested object is replaced as a whole. Text that can't be parsed
    // throws before anything is stored.
    settings['cogwick'] = { ...(settings['cogwick'] as object | undefined), ...(JSON.parse(body.settings) as object) };
    return { data: { ok: true } };
  }),
  'GET users/me': ({ world, me }) => ({ data: player(world, me) }),
  'GET users/player-names': () => ({ data: ['Robo Rex', 'Cog Comet', 'Bolt Bella', 'Gear Gus'] }),
  /** Keeps the name, which no report shows yet: no screen sets one. */
  'POST users/player-names': ({ me, body }: Call<{ player_name: string }>) => {
    me.settings['cogwickName'] = body.player_name;
    return { data: { player_name: body.player_name } };
  },
  'POST users/bulk-goal-reports': adult(({ userOf, body }: Call<{ ids: number[] }>) => ({
    data: body.ids.map((id) => ({ id: userOf(id).id, minutes: 0 })),
  })),
  'POST admin/users/bulkdelete-by-dv-id': adult(({ userOf, body }: Call<{ ids: number[] }>) => {
    // Only the access is withdrawn; the user stays in the world. The table of robot parts leaves
    // such a pupil out too.
    for (const id of body.ids) userOf(id).access.cogwick = false;
    return { data: { ok: true } };
  }),
  'POST admin/users/:id/delete-by-dv-id': adult(({ userOf, params }) => {
    userOf(params['id']).access.cogwick = false;
    return { data: { ok: true } };
  }),
  'POST admin/bands/bulkdelete-by-dv-id': adult(() => ({ data: { ok: true } })),
  'POST admin/accounts/reset-queued': adult(() => ({ data: { id: 1, progress: 100, isComplete: true } })),
  'GET admin/accounts/reset-queued-status/:id': adult(() => ({ data: { progress: 100, isComplete: true } })),
  /** Keeps the figure, by which nobody earns more or less yet: no screen sets one. */
  'POST admin/users/updateCoinMultiplier': adult(({ userOf, body }: Call<{ id: number; coin_multiplier: number }>) => {
    userOf(body.id).settings['cogwickPacing'] = body.coin_multiplier;
    return { data: { ok: true } };
  }),
};
