import { type Calls, adult } from '#local/http/calls';
import { lastStudioGames, studioSpeed } from '#local/play/games';
import { milesBetween } from '#local/tournaments/schools';

export const nearbySchools: Calls = {
  /** The school among those around it, whose figures are invented but stay the same. */
  'GET stats/:orgId/nearbySchools': adult(({ world, orgOf, params, query }) => {
    const org = orgOf(params['orgId']);
    // Any place will do, since the figures are invented too.
    const centre = world.schools[0];
    const speeds = world.usersOf(org.id).flatMap((user) => studioSpeed(lastStudioGames(user)) ?? []);
    const own = speeds.reduce((sum, speed) => sum + speed, 0) / (speeds.length || 1);
    const around = world.schools
      .filter((school) => milesBetween(school, centre) <= (Number(query['miles']) || 30))
      .map(({ id, name }) => ({ id, name, average_time: 2.4 + (id % 37) / 10 }));
    return [{ id: org.id, name: org.name, average_time: Math.round(own * 100) / 100 }, ...around]
      .sort((a, b) => a.average_time - b.average_time)
      .slice(0, Number(query['limit']) || 20);
  }),
};
