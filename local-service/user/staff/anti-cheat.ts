/*
 * Lists suspicious games for staff, either the latest of all users or a report on one user. Both
 * calls start from the flagged games sorted newest first, and the paging as well as the first and
 * last dates rely on that order. A game's sign is an index into the shared list of signs, which
 * supplies severity and wording.
 */
import type { AntiCheatEventRow, AntiCheatRecentPage, AntiCheatReport } from '#app/staff/anti-cheat/anti-cheat-records';
import { type Call, type Calls, staff } from '#local/http/calls';
import { type FlaggedGame, flaggedGames, signs } from '#local/play/anti-cheat';
import { type World } from '#local/world/world';

/**
 * Spreading the values makes a new array, so sorting leaves the table itself as it was.
 */
const newest = (world: World) => [...flaggedGames(world).values()].sort((a, b) => b.timestamp - a.timestamp);

/** A suspicious game as it is listed. When the account has been deleted, only its number is left. */
function rowOf(world: World, { userId, sign, ...game }: FlaggedGame): AntiCheatEventRow {
  const { timestamp, gameType, platform, browser } = game;
  const { severity, headline } = signs[sign]!;
  const user = world.users.get(userId);
  // A user who is gone and one who is marked as deleted are treated alike: name and username are
  // empty, and orgId is left out.
  const known = user && !user.deleted;
  return {
    timestamp,
    severity,
    headline,
    userId,
    gameType,
    platform,
    browser,
    name: known ? `${user.firstName} ${user.lastName}` : '',
    username: known ? user.username : '',
    ...(known && { orgId: user.orgId }),
  };
}

function reportOf(events: readonly FlaggedGame[], days: number): AntiCheatReport {
  const findings = signs.flatMap(({ label, severity, detail }, sign) => {
    // The position in signs is the number that events carry, so reordering that list would change
    // what stored events mean.
    const games = events.filter((event) => event.sign === sign);
    // Signs without games are dropped. For the others, games[0] is the newest, so its summary
    // stands for the finding.
    return games.length ? [{ label, severity, detail, games: games.length, stat: games[0]!.summary }] : [];
  });
  const shown = events.map(({ userId: _, sign: _sign, ...event }) => event);
  // Newest first means that the last sighting is at the front. Without events both are undefined.
  const [last, first] = [events.at(0), events.at(-1)];
  return {
    totalEvents: events.length,
    days,
    findings,
    events: shown,
    firstSeen: first?.timestamp,
    lastSeen: last?.timestamp,
  };
}

export const antiCheat: Calls = {
  'GET game/admin/antiCheat/recent': staff(({ world, query }: Call): AntiCheatRecentPage => {
    const limit = Number(query['limit'] ?? 100);
    const events = newest(world);
    // With a limit of 100, the 101st event is not listed but makes hasMore true.
    return { rows: events.slice(0, limit).map((event) => rowOf(world, event)), hasMore: events.length > limit };
  }),
  'GET game/admin/antiCheat/:userId': staff(({ world, query, params }: Call) => {
    const days = Number(query['days'] ?? 30);
    const since = world.seconds() - days * 86_400;
    const events = newest(world).filter(
      ({ userId, timestamp }) => userId === Number(params['userId']) && timestamp >= since,
    );
    return reportOf(events, days);
  }),
};
