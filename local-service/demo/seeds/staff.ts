import { demoOrg, person } from '#local/demo/builders';
import { type World } from '#local/world/world';

/** What the service's own people find in their tools. */
export function seed(world: World): void {
  world.orgs.get(demoOrg.staff)!.features.push({ key: 'staff-preview', isDisabled: false });

  const now = world.seconds();
  const { id: userId } = person(world, 'teacher@larkhill.example');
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
