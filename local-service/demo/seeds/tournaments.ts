import { demoOrg } from '#local/demo/builders';
import { addDemoTournaments } from '#local/play/tournaments';
import { type World } from '#local/world/world';

export function seed(world: World): void {
  addDemoTournaments(world, demoOrg.school, demoOrg.secondSchool);
}
