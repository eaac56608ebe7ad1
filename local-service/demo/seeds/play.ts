import { bandNamed, demoOrg, person } from '#local/demo/builders';
import { addChallenges, addSessions } from '#local/demo/demo-events';
import { type Random } from '#local/demo/random';
import { type World } from '#local/world/world';

export function seed(world: World, random: Random): void {
  const mathsClasses = [demoOrg.school, demoOrg.secondSchool]
    .flatMap((orgId) => world.bandsOf(orgId))
    .filter(({ type }) => type === 'maths');
  addSessions(world, mathsClasses, bandNamed(world, 'Finches Maths'));
  addChallenges(world, random, person(world, 'mila.tarn'), world.pupilsOf(bandNamed(world, 'Robins Maths')));
}
