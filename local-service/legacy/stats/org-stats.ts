/*
 * Sums up play across an organisation, either as day statistics with a count of the pupils who
 * took part or as totals for a chosen group. Both calls start from the organisation's students,
 * keep the games that start between two moments, both included, and leave the sums to dayStats or
 * effort.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, adult } from '#local/http/calls';
import { dayStats, effort } from '#local/play/day-stats';

type Period = Call<{ orgId: number; startTS: number; endTS: number }>;

export const legacyOrgStats: Calls = {
  'OrgStats/historyGraphData': adult(({ world, orgOf, body }: Period) => {
    const org = orgOf(body.orgId);
    const pupils = world.usersOf(org.id).filter(({ role }) => role === RoleId.Student);
    // Keyed by the game object itself, not by an id. The lookup below works only while dayStats
    // hands back the very objects it was given, so don't copy the games on the way.
    const owners = new Map(pupils.flatMap((user) => user.games.map((game) => [game, user.id] as const)));
    const games = [...owners.keys()].filter(({ start }) => start >= body.startTS && start <= body.endTS);
    return dayStats(games, org.timezone, {
      all: pupils.length,
      // Counts pupils and not games: five games by two pupils give 2.
      of: (played) => new Set(played.map((game) => owners.get(game))).size,
    });
  }),
  'OrgStats/bandPeriodStats': adult(
    ({
      world,
      orgOf,
      body,
    }: Call<{ orgId: number; start: number; end: number; bandId?: number; gender?: string; yeargroup?: string }>) => {
      const org = orgOf(body.orgId);
      // Each filter applies only if its value is truthy, so a missing one, 0 or empty text lets
      // everyone through. The class id is made a number because includes compares strictly.
      const users = world
        .usersOf(org.id)
        .filter(
          ({ role, bandIds, gender, yeargroup }) =>
            role === RoleId.Student &&
            (!body.bandId || bandIds.includes(Number(body.bandId))) &&
            (!body.gender || gender === body.gender) &&
            (!body.yeargroup || yeargroup === body.yeargroup),
        );
      const games = users.flatMap((user) => user.games.filter(({ start }) => start >= body.start && start <= body.end));
      return { users: users.length, ...effort(games, org.timezone) };
    },
  ),
};
