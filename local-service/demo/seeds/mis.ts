import { demoOrg } from '#local/demo/builders';
import { connectSchool } from '#local/world/mis';
import { type World } from '#local/world/world';

/** Connects the second school with its information system, to which a new pupil has been added since. */
export function seed(world: World): void {
  const link = connectSchool(world, demoOrg.secondSchool, 'A1002003', 'approved');
  link.pupils.push({ wondeId: 'P1', firstName: 'Tilda', lastName: 'Marsh', classes: link.pupils[0]!.classes });
  link.changed = true;
}
