/*
 * Serves the calls about classes and groups by turning each request into a call on the world and
 * its result into the records the client reads. Most handlers are wrapped in `adult`; the user's
 * own list and the single class are not. An organisation id from the client goes through `orgOf`
 * before it is used, while renaming works in the caller's own organisation, `call.org`.
 */
import { type Call, type Calls, adult } from '#local/http/calls';
import { type BandForm, deleteBands, restoreBands, saveBand, ungrouped } from '#local/world/classes';
import { classWithMembers } from '#local/world/classmates';
import { type BandType } from '#local/world/records';
import { bandRecord, classList, pupilRecord, userBands } from '#local/world/summary';

export const bands: Calls = {
  /** All classes, with marks on the user's favourites. */
  'GET band/fav/:orgId': adult(({ world, me, orgOf, params }) => classList(world, me, orgOf(params['orgId']).id)),
  /** All classes without marks. No screen asks for them. */
  'GET band/nonFav/:orgId': adult(({ world, orgOf, params }) =>
    world.bandsOf(orgOf(params['orgId']).id).map((band) => bandRecord(world, band)),
  ),
  'GET band/list': ({ world, me }) => {
    // Gives at most one band of each type, the first that `userBands` lists. If there is none, the
    // value is undefined and the field is absent from the JSON answer.
    const own = userBands(world, me);
    return { maths: own.find(({ type }) => type === 'maths'), pastoral: own.find(({ type }) => type === 'pastoral') };
  },
  'GET band/ungroupedCount/:orgId/:type': adult(({ world, orgOf, params }) => ({
    count: ungrouped(world, orgOf(params['orgId']).id, params['type'] as BandType).length,
  })),
  'GET band/:id': (call) => classWithMembers(call, call.params['id']),
  'POST band/ungrouped': adult(({ world, orgOf, body }: Call<{ orgId: number; bandType: BandType }>) =>
    ungrouped(world, orgOf(body.orgId).id, body.bandType).map((user) => pupilRecord(world, user)),
  ),
  'POST band/create': adult((call: Call<{ bandData: BandForm; orgId: number }>) =>
    bandRecord(call.world, saveBand(call, call.orgOf(call.body.orgId).id, call.body.bandData)),
  ),
  'POST band/rename': adult((call: Call<BandForm[]>) =>
    call.body.map((form) => bandRecord(call.world, saveBand(call, call.org.id, form))),
  ),
  'POST band/delete': adult((call: Call<number[]>) => {
    // The body is the bare array of band ids, unlike restoring, which wraps them in `bandIds`.
    deleteBands(call, call.body);
    return { ok: true };
  }),
  'POST band/restoreDeletedBands': adult((call: Call<{ bandIds: number[] }>) => {
    restoreBands(call, call.body.bandIds);
    return { ok: true };
  }),
};
