import { demoOrg } from '#local/demo/builders';
import { addDemoBattles } from '#local/play/battles';
import { type World } from '#local/world/world';

export function seed(world: World): void {
  addDemoBattles(world, demoOrg.school);
}
