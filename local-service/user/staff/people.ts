/*
 * Lets staff look up one person and correct names, Wonde IDs, games and stored answers. Each call
 * first finds the user through the same check, which refuses unknown and deleted users, and then
 * changes the record in place. Calls that edit the person answer with a fresh summary. Recounting
 * a day and rebuilding heatmaps change nothing here, but still check their input or report a
 * number.
 */
import type { AdminUserSummary } from '#app/core/net/endpoints/staff/admin-records';
import { factIndex } from '#app/game/stats/facts/question-cache';
import { type Call, type Calls, FileReply, Refusal, staff } from '#local/http/calls';
import { questionCache } from '#local/play/games';
import { healthOf } from '#local/play/health';
import { heatmapHistory } from '#local/play/heatmaps';
import { dayStart } from '#local/world/clock';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/**
 * Takes ids from the path, which are strings, as well as numbers from a body.
 */
function userWith(world: World, id: unknown): User {
  const user = world.users.get(Number(id));
  if (!user || user.deleted) throw new Refusal(404, { error: 'userNotFound', message: `There is no user ${id}.` });
  return user;
}

/**
 * A missing Wonde ID is sent as null, so the field is present in the answer either way.
 */
const summary = ({ username, firstName, lastName, wondeId }: User): AdminUserSummary => ({
  username,
  firstName,
  lastName,
  wondeId: wondeId ?? null,
});

/** Calls by which the service's staff look at one person and correct the data. */
export const people: Calls = {
  'GET adm/user-health/:id': staff(({ world, params }) => healthOf(world, userWith(world, params['id']))),

  'GET user/admin/:id': staff(({ world, params }) => summary(userWith(world, params['id']))),
  'POST user/admin/:id': staff(({ world, params, body }: Call<{ firstName: string; lastName: string }>) => {
    const user = userWith(world, params['id']);
    // Checked before the first assignment, so a refused call leaves both names as they were. The
    // last name may be empty.
    if (!body.firstName) throw new Refusal(422, { error: 'noName', message: 'A first name is needed.' });
    user.firstName = body.firstName;
    user.lastName = body.lastName;
    return summary(user);
  }),
  'POST user/admin/:id/wonde': staff(({ world, params, body }: Call<{ wondeId: string }>) => {
    const user = userWith(world, params['id']);
    // A Wonde ID must be unique within the organisation; other organisations aren't searched. The
    // user is left out of the search, so saving an unchanged ID again causes no conflict.
    const owner = world.usersOf(user.orgId).find((other) => other !== user && other.wondeId === body.wondeId);
    if (owner) {
      throw new Refusal(409, { error: 'wondeIdTaken', message: `${owner.username} has the Wonde ID ${body.wondeId}.` });
    }
    user.wondeId = body.wondeId;
    return summary(user);
  }),
  'DELETE user/admin/:id/wonde': staff(({ world, params }) => {
    const user = userWith(world, params['id']);
    // Removing the field rather than emptying it makes the summary report null.
    delete user.wondeId;
    return summary(user);
  }),

  'POST game/admin/deleteGames': staff(({ world, body }: Call<{ userId: number; gameIds: number[] }>) => {
    const user = userWith(world, body.userId);
    // Ids that match none of the user's games are ignored, so repeating the call does no harm.
    user.games = user.games.filter(({ id }) => !body.gameIds.includes(id));
    return { ok: true };
  }),
  /**
   * Counts a day anew. Here a day's figures are counted whenever somebody asks, so only the day itself can be wrong.
   */
  'Admin/recalcDaystatDayUser': staff(({ world, orgOf, body }: Call<{ userId: number; timestamp: number }>) => {
    const { timezone } = orgOf(userWith(world, body.userId).orgId);
    // The time must be exact midnight where the user's organisation is. Midnight in UTC is
    // therefore refused for an organisation whose clocks are an hour ahead.
    if (dayStart(body.timestamp, timezone) !== body.timestamp) throw new Refusal(422, { error: 'notMidnight' });
    return { ok: true };
  }),

  'Admin/rebuildUserHeatmaps': staff(({ world, body }: Call<{ userId: number }>) => {
    const user = userWith(world, body.userId);
    // The heatmaps are worked out just to count them for the message.
    const days = heatmapHistory(user, world.seconds(), 'day played').length;
    return new FileReply(`Rebuilt ${days} heatmaps of user ${user.id}.`, 'text/plain');
  }),
  /** Forgets all of a pupil's answers in these tables. */
  'POST adm/unblockJamming': staff(({ world, body }: Call<{ tables: number[]; userId: number }>) => {
    // The entries are replaced in the user's own cache, so the change lasts beyond this call.
    const cache = questionCache(userWith(world, body.userId));
    for (const table of body.tables) {
      for (let factor = 1; factor <= 20; factor++) {
        // Each fact is cleared in both orders: for table 7 that is 7 × 1 to 7 × 20 and 1 × 7 to 20
        // × 7. Clearing one order alone would leave answers to the swapped question behind.
        cache[factIndex(table, factor)] = [];
        cache[factIndex(factor, table)] = [];
      }
    }
    return { ok: true };
  }),
};
