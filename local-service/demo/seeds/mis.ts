import { demoOrg } from '#local/demo/builders';
import { connectSchool } from '#local/world/mis';
import { type World } from '#local/world/world';

/**
 * Connects the second school with its information system. A new pupil is in the system who isn't in the school yet; and
 * the staff find the school among those that have moved to another system.
 */
export function seed(world: World): void {
  const link = connectSchool(world, demoOrg.secondSchool, 'A1002003', 'approved');
  link.pupils.push({ wondeId: 'P1', firstName: 'Tilda', lastName: 'Marsh', classes: link.pupils[0]!.classes });
  link.changed = true;
}
