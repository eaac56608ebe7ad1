import { RoleId } from '#app/core/state/codes';
import { speedsOf } from '#app/staff/certificates/user/cert-levels';
import { demoOrg } from '#local/demo/builders';
import { addCertificate, certificatesOf } from '#local/play/certificates';
import { type World } from '#local/world/world';

/** Gives pupils of the second school certificates that staff have to correct. */
export function seed(world: World): void {
  const pupils = world.usersOf(demoOrg.secondSchool).filter(({ role }) => role === RoleId.Student);
  const [twice, gap, atThreshold, wrongLevel, several, impossible, unproven] = pupils.map((user) => ({
    user,
    records: certificatesOf(world, user),
  }));
  const again = ({ user, records }: typeof twice & object, place: number, days: number) =>
    addCertificate(world, user, { ...records[place]!, timestamp: records[place]!.timestamp + days * 86_400 });

  again(twice!, 0, 3);
  gap!.records.splice(1, 1);
  atThreshold!.records[0]!.studio_speed_ms = speedsOf(atThreshold!.records[0]!.level).max;
  const best = wrongLevel!.records.at(-1)!;
  best.studio_speed_ms = speedsOf(best.level - 1).max;
  again(several!, 1, 2);
  again(several!, 0, 5);
  several!.records.pop();
  // Nobody answers ten questions in a second.
  impossible!.records[0]!.studio_speed_ms = 99;
  // Between this certificate and the pupil's first one a level is missing, and no games tell when it was reached.
  const [first] = unproven!.records;
  addCertificate(world, unproven!.user, {
    level: first!.level + 2,
    timestamp: first!.timestamp - 40 * 86_400,
    studio_speed_ms: (first!.level + 2) * 1000 + 500,
  });
}
