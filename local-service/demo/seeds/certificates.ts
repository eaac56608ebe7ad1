import { RoleId } from '#app/core/state/codes';
import { demoOrg } from '#local/demo/builders';
import { addCertificate, certificatesOf } from '#local/play/certificates';
import { type World } from '#local/world/world';

/** Gives pupils of the second school certificates that staff have to correct. */
export function seed(world: World): void {
  const pupils = world.usersOf(demoOrg.secondSchool).filter(({ role }) => role === RoleId.Student);
  const [twice, gap, atThreshold, wrongLevel, several, odd, unproven] = pupils.map((user) => ({
    user,
    records: certificatesOf(world, user),
  }));
  const again = ({ user, records }: typeof twice & object, place: number, days: number) =>
    addCertificate(world, user, { ...records[place]!, timestamp: records[place]!.timestamp + days * 86_400 });

  again(twice!, 0, 3);
  gap!.records.splice(1, 1);
  atThreshold!.records[0]!.studio_speed_ms = (atThreshold!.records[0]!.level + 1) * 1000;
  const best = wrongLevel!.records.at(-1)!;
  best.studio_speed_ms = best.level * 1000;
  again(several!, 1, 2);
  again(several!, 0, 5);
  several!.records.pop();
  odd!.records[0]!.studio_speed_ms = 99;
  // A level is missing before this one, and the pupil's games don't tell when it was reached.
  const [first] = unproven!.records;
  addCertificate(world, unproven!.user, {
    level: first!.level + 2,
    timestamp: first!.timestamp - 40 * 86_400,
    studio_speed_ms: (first!.level + 2) * 1000 + 500,
  });
}
