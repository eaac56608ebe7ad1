/*
 * Manages the link between a school and its information system, which is held in two places. The
 * connection with its settings, classes and runs sits in `misLinks` under the school's id, while
 * users and classes each carry their own `wondeId`. Calls that remove links have to consider both
 * places. Reading calls mostly answer with null or an empty list for an unconnected school,
 * whereas calls that need the connection refuse with 404.
 */
import type {
  WondeConnection,
  WondeSettings,
  WondeUnlinking,
  WondeUser,
} from '#app/core/net/endpoints/school/wonde-records';
import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult, staff } from '#local/http/calls';
import { searchPeople } from '#local/user/pupils';
import { connectSchool, linkedPupils, type MisLink, misLinks, synchronise } from '#local/world/mis';
import { type Band, type User } from '#local/world/records';
import { type World } from '#local/world/world';

type OfOrg<T = object> = Call<{ orgId: number } & T>;
type OfBand<T = object> = Call<{ bandId: number } & T>;

const notConnected = () => new Refusal(404, { error: 'notConnected', message: 'This is not connected with Wonde.' });

function linkOf({ world, orgOf }: Call, orgId: number): MisLink {
  const link = misLinks(world).get(orgOf(orgId).id);
  if (!link) throw notConnected();
  return link;
}

/**
 * Unlike `linkOf`, this answers null for a school without a connection, so that a client can ask
 * for the state without getting an error.
 */
function connection(world: World, orgId: number): WondeConnection | null {
  const link = misLinks(world).get(orgId);
  if (!link) return null;
  const { wondeId, status, settings, runs } = link;
  // The newest run stands last in `runs`. A connection that has not run yet has no last time,
  // which is sent as null.
  return { orgId, wondeId, status, settings, lastSyncTs: runs.at(-1)?.endTs ?? null };
}

/** What the school's information system knows of a class. */
const linkedClass = (world: World, band: Band) =>
  misLinks(world)
    .get(band.orgId)
    ?.classes.find(({ wondeId }) => wondeId === band.wondeId);

/**
 * The `!` only quiets the compiler and checks nothing, so callers must pass users who have a
 * `wondeId`.
 */
const wondeUser = ({ id, firstName, lastName, wondeId }: User): WondeUser => ({
  id,
  first_name: firstName,
  last_name: lastName,
  wondeId: wondeId!,
});

/**
 * Clears the ids on the records alone and leaves the connection as it is. An empty list is fine.
 */
function unlink(records: readonly (User | Band)[]) {
  for (const record of records) delete record.wondeId;
  return { ok: true };
}

/** Calls about the connection to schools' information systems. */
export const wonde: Calls = {
  'WondeQLVO/connect': adult(({ world, orgOf, body }: OfOrg<{ wondeId: string; status: string }>) => {
    const { id, type } = orgOf(body.orgId);
    const { wondeId, status } = body;
    if (type !== OrgKind.School || !wondeId) throw new Refusal(422, { error: 'invalidData' });
    const link = misLinks(world).get(id) ?? connectSchool(world, id, wondeId, status);
    // The new object is built before anything is assigned, so `link.wondeId` is still the old id
    // in the comparison. Changing "A1" to "B2" sets `changed`; sending "A1" again leaves the flag
    // as it was. Once set it stays until `misUpdated` clears it.
    Object.assign(link, { wondeId, status, changed: link.changed || link.wondeId !== wondeId });
    return connection(world, id);
  }),
  'WondeQLVO/info': adult(({ world, orgOf, body }: OfOrg) => connection(world, orgOf(body.orgId).id)),
  'WondeQLVO/schoolInfo': adult(({ world, org }) => connection(world, org.id)),
  'WondeQLVO/dashboardSettings': adult((call: OfOrg<{ settings: WondeSettings }>) =>
    Object.assign(linkOf(call, call.body.orgId).settings, call.body.settings),
  ),

  'WondeQLVO/bands': adult(({ world, orgOf, body }: OfOrg) =>
    world.bandsOf(orgOf(body.orgId).id).flatMap((band) => {
      // A class that the connection does not know gives an empty list, which `flatMap` drops from
      // the result.
      const linked = linkedClass(world, band);
      return linked ? { id: band.id, name: band.name, wondeId: linked.wondeId, sync: linked.sync ? '1' : '0' } : [];
    }),
  ),
  'WondeQLVO/setBandSettings': adult(({ world, bandOf, body }: OfBand<{ settings: { sync: boolean } }>) => {
    const linked = linkedClass(world, bandOf(body.bandId));
    // A school without a connection and a class that is not part of it lead to the same refusal.
    if (!linked) throw notConnected();
    linked.sync = body.settings.sync;
    return { ok: true };
  }),
  'WondeQLVO/users': adult(({ world, orgOf, body }: OfOrg) => linkedPupils(world, orgOf(body.orgId).id).map(wondeUser)),
  'WondeQLVO/searchStudent': adult(({ world, orgOf, body }: OfOrg<{ search: string; excludeClasses: number[] }>) =>
    searchPeople(linkedPupils(world, orgOf(body.orgId).id), body.search)
      .filter(({ bandIds }) => !body.excludeClasses.some((id) => bandIds.includes(Number(id))))
      .map(wondeUser),
  ),

  /**
   * Brings the school in step with its information system. Without a connection there is nothing to do, which is no
   * failure.
   */
  'WondeQLVO/syncAll': adult(({ world, orgOf, body }: OfOrg) => {
    const { id } = orgOf(body.orgId);
    const link = misLinks(world).get(id);
    if (link) synchronise(world, id, link);
    return { synchronised: !!link };
  }),
  'WondeQLVO/syncHistory': adult(({ world, orgOf, body }: OfOrg<{ limit: number; includeAll: boolean }>) =>
    (misLinks(world).get(orgOf(body.orgId).id)?.runs ?? [])
      .filter(({ classLog }) => classLog || body.includeAll)
      .toReversed()
      .slice(0, body.limit),
  ),

  'WondeQLVO/deleteWondeLinks': adult((call: OfOrg<{ settings?: WondeUnlinking }>) => {
    const { world, body } = call;
    // This comes first so that a school without a connection is refused before any id is cleared.
    const link = linkOf(call, body.orgId);
    const orgId = Number(body.orgId);
    const { users, bands } = body.settings ?? {};
    // Naming neither part means everything: the connection goes, and users and classes both lose
    // their ids. With only `users` set, the connection and the class ids stay.
    const whole = !users && !bands;
    if (whole) misLinks(world).delete(orgId);
    // Otherwise the next run would add all pupils a second time.
    if (users) link.pupils = [];
    return unlink([...(whole || users ? world.usersOf(orgId) : []), ...(whole || bands ? world.bandsOf(orgId) : [])]);
  }),
  'WondeQLVO/deleteWondePastoralLinks': adult(({ world, orgOf, body }: OfOrg) =>
    unlink(world.bandsOf(orgOf(body.orgId).id).filter(({ type }) => type === 'pastoral')),
  ),
  'WondeQLVO/deleteBandLink': adult(({ bandOf, body }: OfBand) => unlink([bandOf(body.bandId)])),
  /**
   * Pupils of the school who have the same id in its information system: the oldest account keeps it, the others lose
   * it.
   */
  'WondeQLVO/cleanDuplicateWondeUser': adult(({ world, org }) => {
    const pupils = linkedPupils(world, org.id);
    // `find` returns the first pupil with the same id, so the order of `linkedPupils` decides who
    // keeps it. If pupils 1 and 2 share an id and pupil 3 has another, only pupil 2 is unlinked.
    return unlink(pupils.filter((user) => user !== pupils.find(({ wondeId }) => wondeId === user.wondeId)));
  }),

  'WondeQLVO/misChangedOrgs': staff(({ world }) =>
    [...world.orgs.values()].filter(({ id }) => misLinks(world).get(id)?.changed).map(({ id, name }) => ({ id, name })),
  ),
  'WondeQLVO/misUpdated': staff((call: OfOrg) => {
    linkOf(call, call.body.orgId).changed = false;
    return { ok: true };
  }),
};
