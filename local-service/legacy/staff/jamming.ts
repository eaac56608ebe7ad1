import type { JammingPupilRow, JammingTableRow } from '#app/core/net/endpoints/staff/admin-records';
import { Random } from '#local/demo/random';
import { type Call, type Calls, staff } from '#local/http/calls';
import { battles, sideOf } from '#local/play/battles';
import { gamesOf } from '#local/play/games';

const month = 30 * 86_400;

export const jamming: Calls = {
  /** The Jamming games of the last month, which have the letters j, k and l, without those played during a battle. */
  'Admin/jammingGames': staff(({ world, orgOf, body }: Call<{ orgId: number }>) => {
    const { id: orgId } = orgOf(body.orgId);
    const own = [...battles(world).values()].filter((battle) => battle.orgId === orgId);
    return world.usersOf(orgId).flatMap((user): JammingPupilRow[] => {
      const fought = own.filter((battle) => sideOf(world, user, battle));
      const games = gamesOf(user, 'jkl', world.seconds() - month).filter(
        ({ start }) => !fought.some(({ startTs, endTs }) => start * 1000 >= startTs && start * 1000 < endTs),
      );
      if (!games.length) return [];
      const jammingGames = games.map(({ id, start, correct }) => ({ id, start, correct }));
      return [{ id: user.id, first_name: user.firstName, last_name: user.lastName, jammingGames }];
    });
  }),
  /**
   * The tables of a pupil's Jamming games. Games from before the start don't tell theirs, so some are picked from the
   * pupil's own tables and three others.
   */
  'Admin/jammingTables': staff(({ userOf, body }: Call<{ userId: number }>) => {
    const { id, activeTables } = userOf(body.userId);
    const random = new Random(id);
    const tables = random.shuffle([...activeTables, 7, 12, 19]).slice(0, random.whole(2, 6));
    return tables.map((table): JammingTableRow => ({ table }));
  }),
};
