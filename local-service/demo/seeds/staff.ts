import { demoOrg } from '#local/demo/builders';
import { type World } from '#local/world/world';

/** What the service's own people find in their tools. */
export function seed(world: World): void {
  world.orgs.get(demoOrg.staff)!.features.push({ key: 'staff-preview', isDisabled: false });
}
