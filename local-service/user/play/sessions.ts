/*
 * Counts a school's sessions as present, future and past, for the given classes or for all when
 * none are named.
 */
import { type Calls, adult } from '#local/http/calls';
import { inList, ofOrg } from '#local/legacy/play/session';

export const sessionCounts: Calls = {
  'GET session/:orgId/status-counts': adult(({ world, orgOf, params, query }) => {
    // Empty parts must go before Number, which would turn '' into class 0 and match no real
    // choice.
    const bandIds = (query['bandIds'] ?? '').split(',').filter(Boolean).map(Number);
    const sessions = ofOrg(world, orgOf(params['orgId']).id).filter(
      ({ bandId }) => !bandIds.length || bandIds.includes(bandId),
    );
    const count = (filter: string) => sessions.filter((session) => inList(session, filter, world.seconds())).length;
    return { present: count('present'), future: count('future'), past: count('past') };
  }),
};
