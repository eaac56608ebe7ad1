/*
 * Answers calls about one user, whom userOf finds by the id in the body. The heatmap, game and day
 * helpers do the computing, and the handlers shape what comes back.
 */
import { type Call, type Calls } from '#local/http/calls';
import { dayStats } from '#local/play/day-stats';
import { heatmapHistory } from '#local/play/heatmaps';
import { firstStudioGames, heatNow, questionCache, scores } from '#local/play/games';

type OfUser = Call<{ userId: number }>;

/**
 * A lastseen of 0 goes out as null, as a missing one does.
 */
export const legacyUserStats: Calls = {
  'UserStats/heatmap': ({ userOf, body }: OfUser) => heatNow(userOf(body.userId)),
  'UserStats/liveQuestionCache2': ({ userOf, body }: OfUser) => questionCache(userOf(body.userId)),
  'UserStats/first10Studio': ({ userOf, body }: OfUser) => scores(firstStudioGames(userOf(body.userId))),
  'UserStats/lastSeen': ({ userOf, body }: OfUser) => ({ lastSeen: userOf(body.userId).lastseen || null }),
  'UserStats/heatmapHistory2': ({ world, userOf, body }: OfUser) => {
    const rows = heatmapHistory(userOf(body.userId), world.seconds(), 'day played');
    // Keyed by timestamp, so of two heatmaps with the same one the later in the list stays.
    // Whole-number keys of this size are listed in ascending order, whatever order the rows had.
    return {
      heatmaps: Object.fromEntries(rows.map(({ timestamp, heat }) => [timestamp, heat])),
      limited: 'no',
      max: world.seconds(),
    };
  },
  'UserStats/daystatHistory': ({ userOf, org, body }: Call<{ userId: number; startTS: number; endTS: number }>) => {
    // Both ends of the range count.
    const games = userOf(body.userId).games.filter(({ start }) => start >= body.startTS && start <= body.endTS);
    return dayStats(games, org.timezone);
  },
  'UserStats/tableBreakdownHistory': ({ world, userOf, body }: OfUser) =>
    heatmapHistory(userOf(body.userId), world.seconds()),
  'UserStats/paperData': () => ({ data: [] }),
};
