import { PermissionId } from '#app/core/state/permission-id';
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import { type World } from '#local/world/world';

/** What a kind of staff member sees in the menus. */
interface Profile {
  readonly id: number;
  name: string;
  permissions: number[];
}

interface Assignment {
  readonly id: number;
  readonly profileId: number;
  readonly userId: number;
}

const profilesOf = (world: World) => world.table<Profile>('profiles');
const assignmentsOf = (world: World) => world.table<Assignment>('profileAssignments');

export const profiles: Calls = {
  'GET profile': adult(({ world }) => [...profilesOf(world).values()]),
  /** Without a profile a staff member sees everything. */
  'GET profile/my': adult(({ world, me }) => {
    const assignment = [...assignmentsOf(world).values()].find(({ userId }) => userId === me.id);
    const profile = assignment && profilesOf(world).get(assignment.profileId);
    return { data: profile?.permissions ?? Object.values(PermissionId) };
  }),
  'GET profile/assignments/:id': adult(({ world, params }) =>
    [...assignmentsOf(world).values()].filter(({ profileId }) => profileId === Number(params['id'])),
  ),
  'GET profile/:id': adult(({ world, params }) => {
    const profile = profilesOf(world).get(Number(params['id']));
    if (!profile) throw new Refusal(404, { error: 'invalidId' });
    return profile;
  }),
  'POST profile/edit': adult(({ world, body }: Call<Partial<Profile>>) => {
    const known = profilesOf(world).get(body.id ?? 0);
    const profile: Profile = { name: '', permissions: [], ...known, ...body, id: known?.id ?? world.nextId() };
    profilesOf(world).set(profile.id, profile);
    return profile;
  }),
  'POST profile/assign': adult(({ world, userOf, body }: Call<{ profileId: number; userId: number }>) => {
    const assignments = assignmentsOf(world);
    const assignment = { id: world.nextId(), profileId: body.profileId, userId: userOf(body.userId).id };
    for (const { id, userId } of assignments.values()) if (userId === assignment.userId) assignments.delete(id);
    assignments.set(assignment.id, assignment);
    return assignment;
  }),
  'DELETE profile/delete/:id': adult(({ world, params }) => ({ ok: profilesOf(world).delete(Number(params['id'])) })),
  'DELETE profile/assignment/delete/:id': adult(({ world, params }) => ({
    ok: assignmentsOf(world).delete(Number(params['id'])),
  })),
};
