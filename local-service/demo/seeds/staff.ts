/*
 * Gives the staff's tools something to show: a feature, two permission profiles with their
 * assignments, and three log entries. The profiles are made first, since an assignment refers to
 * one by id. The people it names must already be in the world.
 */
import type { ProfileAssignment } from '#app/core/net/endpoints/account/profile-records';
import { PermissionId } from '#app/core/state/permission-id';
import { demoOrg, person } from '#local/demo/builders';
import { assignmentsOf, profilesOf } from '#local/user/profiles';
import { type World } from '#local/world/world';

/** Adds what the staff's other tools show. */
export function seed(world: World): void {
  world.orgs.get(demoOrg.staff)!.features.push({ key: 'staff-preview', isDisabled: false });

  const { qlvoMenu, Online, SetTables, Stats, Headlines, SchoolGraphs, Resources, Downloads } = PermissionId;
  const forCover = {
    id: world.nextId(),
    name: 'Cover teachers',
    data: [qlvoMenu, Online, SetTables, Stats, Headlines],
  };
  const forReports = {
    id: world.nextId(),
    name: 'Reports and downloads',
    data: [qlvoMenu, Stats, SchoolGraphs, Resources, Downloads],
  };
  for (const profile of [forCover, forReports]) profilesOf(world).set(profile.id, profile);
  // `to` is spread last, so it names who gets the profile and can also override the product
  // defaults, as the second call does with productMrw.
  const assign = (profileId: number, to: Partial<ProfileAssignment>) => {
    const id = world.nextId();
    assignmentsOf(world).set(id, { id, profileId, productQlvo: true, productMrw: false, ...to });
  };
  assign(forCover.id, { userId: person(world, 'reed@larkhill.example').id });
  assign(forReports.id, { country: 'Antarctica', productMrw: true });

  const now = world.seconds();
  const { id: userId } = person(world, 'teacher@larkhill.example');
  // Oldest first: two hours, one hour and ten minutes ago. The middle entry has no user, and its
  // markup and quotes show whether the text is displayed literally.
  world.log.push(
    { ts: now - 7200, userId, name: 'teacherActionLog', body: { action: 'editBand', band: { name: 'Robins Maths' } } },
    {
      ts: now - 3600,
      userId: null,
      name: 'recordNoUser',
      body: { category: 'search', text: '<b>Larkhill</b> & "co"' },
    },
    { ts: now - 600, userId, name: 'logError', body: { message: 'The list could not be loaded', status: 503 } },
  );
}
