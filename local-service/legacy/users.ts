/*
 * Handles calls about many people at once: search and lists, uploads of whole classes, bulk
 * changes, and fines. Lists of people are built with pupilRecord, and bulk changes walk through
 * the ids and alter each user in place, one after another. If a lookup throws halfway, the users
 * before it keep their change.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, adult } from '#local/http/calls';
import { searchPeople } from '#local/user/pupils';
import { newPupil, nextYear, type PersonForm } from '#local/world/people';
import { type User } from '#local/world/records';
import { pupilRecord } from '#local/world/summary';

type OfOrg = Call<{ orgId: number }>;
type OfUsers = Call<{ userIds: number[] }>;

const isPupil = ({ role }: User) => role === RoleId.Student;

/**
 * One record for each id, in the order asked for.
 */
const listed = adult(({ world, userOf, body }: OfUsers) => body.userIds.map((id) => pupilRecord(world, userOf(id))));

/**
 * The type of a class may come under either of two names, and a pupil's classes by id or by name;
 * the upload call below sorts both out.
 */
interface Upload {
  orgId: number;
  bands: { name: string; band_type?: 'maths' | 'pastoral'; type?: 'maths' | 'pastoral' }[];
  users: (PersonForm & { mathsClass?: string; pastoralClass?: string })[];
}

export const legacyUsers: Calls = {
  'Users/searchUser': adult(({ world, orgOf, body }: Call<{ orgId: number; search: string }>) =>
    searchPeople(world.usersOf(orgOf(body.orgId).id), body.search).map((user) => pupilRecord(world, user)),
  ),
  'Users/details': listed,
  'Users/detailsOrg': adult(({ world, orgOf, body }: OfOrg) =>
    world.usersOf(orgOf(body.orgId).id).map((user) => pupilRecord(world, user)),
  ),
  'Users/listYeargroupPupils': adult(({ world, orgOf, body }: Call<{ orgId: number; yeargroup: string }>) =>
    world
      .usersOf(orgOf(body.orgId).id)
      .filter((user) => isPupil(user) && user.yeargroup === body.yeargroup)
      .map((user) => pupilRecord(world, user)),
  ),
  'Users/usersGroupCount': adult(({ world, orgOf, body }: OfOrg) => {
    const pupils = world.usersOf(orgOf(body.orgId).id).filter(isPupil);
    // Counted per class, so a pupil with both a maths and a pastoral class adds to two of these
    // numbers. Their sum needn't match the total below.
    const bands = world.bandsOf(body.orgId).map((band) => [band.id, world.pupilsOf(band).length] as const);
    const years: Record<string, number> = {};
    // The first pupil of a year finds no count and starts from 0: two pupils of year 3 and one of
    // year 4 give 2 and 1.
    for (const { yeargroup } of pupils) years[yeargroup] = (years[yeargroup] ?? 0) + 1;
    return {
      bands: Object.fromEntries(bands),
      years,
      total: pupils.length,
    };
  }),
  'Users/upload2': adult(({ world, orgOf, body }: Call<Upload>) => {
    const { id: orgId } = orgOf(body.orgId);
    // type wins over band_type, and maths is taken if neither is there. The default reads
    // band_type, so that name has to come first in the pattern.
    for (const { name, band_type, type = band_type ?? 'maths' } of body.bands) {
      // A class with this name and type is kept as it is, so sending the same upload again doesn't
      // make a second one.
      if (world.bandsOf(orgId).some((band) => band.name === name && band.type === type)) continue;
      const id = world.nextId();
      world.bands.set(id, { id, orgId, name, type, tables: [], showChart: 'yes', shopLockEndTs: 0 });
    }
    // Has to run after the loop above, so that classes made by this very upload can be found by
    // name. A missing or unknown name gives undefined.
    const named = (name?: string) => world.bandsOf(orgId).find((band) => band.name === name)?.id;
    // A class id in the row goes before a class name. The spread comes first so that the two
    // resolved fields replace those of the row.
    const added = body.users.map((user) =>
      newPupil(world, orgId, {
        ...user,
        maths_band: user.maths_band ?? named(user.mathsClass),
        pastoral_band: user.pastoral_band ?? named(user.pastoralClass),
      }),
    );
    // All pupils have been added by now, which is why the progress is complete at once and
    // upload_status has nothing to wait for.
    return { progress: 100, added: added.length };
  }),
  'Users/upload_status': adult(() => ({ progress: 100, uploading: false })),
  'Users/deleteUsers': adult(({ userOf, body }: Call<{ studentIds: number[] }>) => {
    // Sets the same mark as User/deleteAccount and leaves the records in place, so the call below
    // can undo it.
    for (const id of body.studentIds) userOf(id).deleted = true;
    return { ok: true };
  }),
  'Users/restoreDeletedUsers': adult(({ userOf, body }: OfUsers) => {
    for (const id of body.userIds) userOf(id).deleted = false;
    return { ok: true };
  }),
  'Users/changeGender': adult(({ userOf, body }: Call<{ studentids: number[]; gender: User['gender'] }>) => {
    for (const id of body.studentids) userOf(id).gender = body.gender;
    return { ok: true };
  }),
  'Users/incrementYrGroup': adult(({ userOf, body }: Call<{ studentids: number[] }>) => {
    for (const id of body.studentids) nextYear(userOf(id));
    return { ok: true };
  }),
  /** All pupils of the school whose gender isn't known, whichever class is asked for. */
  'Users/ungendered': adult(({ world, orgOf, body }: Call<{ org_id: number; type: string; id: number }>) => {
    // Null, undefined and empty text all count as not known.
    const users = world.usersOf(orgOf(body.org_id).id).filter((user) => isPupil(user) && !user.gender);
    return { names: Object.fromEntries(users.map(({ id, firstName, lastName }) => [id, `${firstName} ${lastName}`])) };
  }),
  'Users/setAccess': adult(
    ({ userOf, body }: Call<{ userIds: number[]; product: 'qlvo' | 'cogwick'; enabled: boolean }>) => {
      // Touches one product only; access to the other stays as it was.
      for (const id of body.userIds) userOf(id).access[body.product] = body.enabled;
      return { ok: true };
    },
  ),
  'Users/userFines': adult(({ world, orgOf, body }: Call<{ orgIds: number[] }>) => {
    // Every id goes through orgOf before any fine is read, and the filter below uses the ids of
    // the organisations found.
    const orgIds = body.orgIds.map((id) => orgOf(id).id);
    return world.fines.flatMap(({ id, userId, coins, ts, reverted }) => {
      const user = world.users.get(userId);
      // An empty array makes flatMap drop the fine, here when its user isn't in the world or
      // belongs to an organisation that wasn't asked for.
      if (!user || !orgIds.includes(user.orgId)) return [];
      const { firstName: first_name, lastName: last_name, vorlname } = user;
      return [{ id, user_id: userId, first_name, last_name, vorlname, coins, ts, reverted }];
    });
  }),
  'Users/revertFine': adult(({ world, userOf, body }: Call<{ fineId: number }>) => {
    const fine = world.fines.find(({ id }) => id === Number(body.fineId));
    // The mark lets the coins come back once: for a fine of 5, a pupil with 20 coins gets 25, and
    // a second call leaves it at 25. An unknown fine changes nothing and is still answered with
    // ok.
    if (fine && !fine.reverted) {
      userOf(fine.userId).coins += fine.coins;
      fine.reverted = true;
    }
    return { ok: true };
  }),
};
