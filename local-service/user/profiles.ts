/*
 * Decides which profile limits what a teacher sees, and lets staff maintain profiles and their
 * assignments. Both live in tables of the world, joined by the assignment's profileId. For a
 * lookup, the assignments for the product are ranked by how closely they describe the user, and
 * the best one leads to its profile. Assigning requires an existing profile, and deleting a
 * profile takes its assignments along.
 */
import type {
  MenuProfile,
  ProfileAssignment,
  ProfileAssignmentRequest,
} from '#app/core/net/endpoints/account/profile-records';
import { PermissionId } from '#app/core/state/permission-id';
import { type Call, type Calls, Refusal, adult, staff } from '#local/http/calls';
import { type Org, type User } from '#local/world/records';
import { type World } from '#local/world/world';

type Profile = MenuProfile & { readonly id: number };
type Assignment = ProfileAssignment & { readonly profileId: number };

export const profilesOf = (world: World) => world.table<Profile>('profiles');
export const assignmentsOf = (world: World) => world.table<Assignment>('profileAssignments');

/** How closely an assignment describes a user, of which the closest counts. Undefined when it is meant for others. */
function closeness(assignment: Assignment, user: User, org: Org): number | undefined {
  // Ordered from the broadest criterion to the narrowest, because the position in this list
  // becomes the rank: country is 0, a single user is 4.
  const own = [
    [assignment.country, org.country],
    [assignment.typeOfOrgId, org.type_of_school],
    [assignment.parentOrgId, org.trustId],
    [assignment.orgId, org.id],
    [assignment.userId, user.id],
  ];
  // A criterion left null or undefined is not asked for and so can't rule anybody out.
  const asked = own.map(([wanted]) => wanted != null);
  // Every criterion asked for must match, and the last of them gives the rank: country plus orgId
  // gives 3. An assignment without criteria fits everybody and gets -1, below all others. Since 0
  // and -1 are valid ranks, callers must compare with undefined.
  return own.every(([wanted, has], place) => !asked[place] || wanted === has) ? asked.lastIndexOf(true) : undefined;
}

function profileFor(world: World, user: User, org: Org, product: string | undefined): Profile | undefined {
  const [best] = [...assignmentsOf(world).values()]
    .filter(({ productQlvo, productMrw }) => (product === 'mrw' ? productMrw : productQlvo))
    .flatMap((assignment) => {
      const rank = closeness(assignment, user, org);
      return rank === undefined ? [] : { rank, assignment };
    })
    .sort((one, other) => other.rank - one.rank || other.assignment.id - one.assignment.id);
  // Equal ranks were settled in favour of the higher assignment id. Without a fitting assignment
  // the result is undefined.
  return best && profilesOf(world).get(best.assignment.profileId);
}

function known<Row>(row: Row | undefined): Row {
  if (!row) throw new Refusal(404, { error: 'invalidId' });
  return row;
}

export const profiles: Calls = {
  'GET profile': staff(({ world }) => [...profilesOf(world).values()]),
  /** The user's profile, which limits what a teacher sees. A teacher without one sees everything. */
  'GET profile/my': adult(({ world, me, org, query }) => ({
    data: profileFor(world, me, org, query['p'])?.data ?? Object.values(PermissionId),
  })),
  'GET profile/assignments/:id': staff(({ world, params }) =>
    [...assignmentsOf(world).values()].filter(({ profileId }) => profileId === Number(params['id'])),
  ),
  'GET profile/:id': staff(({ world, params }) => known(profilesOf(world).get(Number(params['id'])))),
  'POST profile/edit': staff(({ world, body: { id, name, data } }: Call<MenuProfile>) => {
    // An id that is given must exist, otherwise the call ends with 404 instead of creating a
    // profile under that id.
    const profile = { id: id ? known(profilesOf(world).get(id)).id : world.nextId(), name, data };
    profilesOf(world).set(profile.id, profile);
    return profile;
  }),
  /** Assigns a profile to each of the given ids. An assignment that is changed keeps its id. */
  'POST profile/assign': staff(({ world, body }: Call<ProfileAssignmentRequest>) => {
    const { id, profileId, orgIds, userIds, orgType: typeOfOrgId, ...rest } = body;
    known(profilesOf(world).get(profileId));
    const assignments = assignmentsOf(world);
    const save = (own: Partial<Assignment>) => {
      // The fields in own come last so that they replace the nulls. A target that own doesn't name
      // stays null, which means it isn't asked for.
      const assignment = { ...rest, typeOfOrgId, profileId, orgId: null, userId: null, ...own };
      const key = id ? known(assignments.get(id)).id : world.nextId();
      assignments.set(key, { ...assignment, id: key });
    };
    // One id stands for one row, so a change takes just the first organisation and the first user.
    if (id) save({ orgId: orgIds?.[0] ?? null, userId: userIds?.[0] ?? null });
    else if (orgIds?.length || userIds?.length) {
      // Each target gets a row of its own: two organisations and three users make five
      // assignments. Without targets, a single row is saved that relies on the broader criteria.
      for (const orgId of orgIds ?? []) save({ orgId });
      for (const userId of userIds ?? []) save({ userId });
    } else save({});
    return { ok: true };
  }),
  'DELETE profile/delete/:id': staff(({ world, params }) => {
    const { id } = known(profilesOf(world).get(Number(params['id'])));
    // A leftover assignment could still win the ranking, and its lookup would then find no
    // profile, which 'GET profile/my' answers with every permission.
    for (const assignment of assignmentsOf(world).values()) {
      if (assignment.profileId === id) assignmentsOf(world).delete(assignment.id);
    }
    return { ok: profilesOf(world).delete(id) };
  }),
  'DELETE profile/assignment/delete/:id': staff(({ world, params }) => ({
    ok: assignmentsOf(world).delete(known(assignmentsOf(world).get(Number(params['id']))).id),
  })),
};
