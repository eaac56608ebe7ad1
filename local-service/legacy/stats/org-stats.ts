import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, adult } from '#local/http/calls';
import { dayStats, effort } from '#local/play/day-stats';
import { lastStudioGames, studioSpeed } from '#local/play/games';

type Period = Call<{ orgId: number; startTS: number; endTS: number }>;

const distance = (a: { lat: number; lng: number }, b: { lat: number; lng: number }) =>
  Math.hypot((a.lat - b.lat) * 69, (a.lng - b.lng) * 42);

export const legacyOrgStats: Calls = {
  'OrgStats/historyGraphData': adult(({ world, orgOf, body }: Period) => {
    const org = orgOf(body.orgId);
    const pupils = world.usersOf(org.id).filter(({ role }) => role === RoleId.Student);
    const owners = new Map(pupils.flatMap((user) => user.games.map((game) => [game, user.id] as const)));
    const games = [...owners.keys()].filter(({ start }) => start >= body.startTS && start <= body.endTS);
    return dayStats(games, org.timezone, {
      all: pupils.length,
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

export const nearbySchools: Calls = {
  /** The own school among those around it; theirs are made-up but steady figures. */
  'GET stats/:orgId/nearbySchools': adult(({ world, orgOf, params, query }) => {
    const org = orgOf(params['orgId']);
    const centre = world.schools[0];
    const speeds = world.usersOf(org.id).flatMap((user) => studioSpeed(lastStudioGames(user)) ?? []);
    const own = speeds.reduce((sum, speed) => sum + speed, 0) / (speeds.length || 1);
    const around = world.schools
      .filter((school) => distance(school, centre) <= (Number(query['miles']) || 30))
      .map(({ id, name }) => ({ id, name, average_time: 2.4 + (id % 37) / 10 }));
    return [{ id: org.id, name: org.name, average_time: Math.round(own * 100) / 100 }, ...around]
      .sort((a, b) => a.average_time - b.average_time)
      .slice(0, Number(query['limit']) || 20);
  }),
};
