import { viruAreas } from '#app/core/net/endpoints/tournament/viru-records';
import type { CertificatePackOptions } from '#app/core/net/endpoints/tournament/viru2-records';
import { type Tournament } from '#local/tournaments/events';
import { areaRows, classRows, schoolRows } from '#local/tournaments/leaderboards';
import { type Award } from '#local/tournaments/printing';
import { schoolOf } from '#local/tournaments/schools';
import { type Score, placed, playerScores } from '#local/tournaments/scores';
import { type World } from '#local/world/world';

/** A school's order for all of its certificates of an event. */
export interface Pack extends CertificatePackOptions {
  readonly id: number;
  readonly eventId: number;
  readonly orgId: number;
  /** The file is fetched without a sign-in, so its name can't be guessed. */
  readonly file: string;
  readonly awards: readonly Award[];
  /** How often the client still asks before the pack is ready. */
  pollsLeft: number;
}

export const packs = (world: World): Map<number, Pack> => world.table<Pack>('certificatePacks');

const places = ['1st', '2nd', '3rd'];

/** The school's places among the first three on each leaderboard, and its own three best classes and pupils. */
export function awardsOf(world: World, event: Tournament, orgId: number, nameType: string): Award[] {
  const school = schoolOf(world, orgId);
  const all = playerScores(world, event).filter(({ total }) => total);
  const isOwn = (row: { orgId: number }) => row.orgId === orgId;
  const won = <Row extends { position: number }>(rows: Row[], where: string, name: (row: Row) => string) =>
    rows
      .filter(({ position }) => position <= places.length)
      .map((row) => ({ name: name(row), reason: `${places[row.position - 1]} place ${where}` }));
  const classes = (scores: Score[], where: string) =>
    won(classRows(scores).filter(isOwn), `among the classes of ${where}`, ({ className }) => className);
  const pupils = (scores: Score[], where: string) =>
    won(placed(scores, ({ total }) => total).filter(isOwn), `among the students of ${where}`, (pupil) =>
      nameType === 'vorl' ? pupil.vorlname : `${pupil.firstName} ${pupil.lastName}`,
    );
  const byKind: Record<string, Award[]> = {
    ...Object.fromEntries(
      viruAreas.map((area) => {
        const rows = areaRows(event, all, area).filter(({ regionName }) => regionName === school[area]);
        return [area, won(rows, `for ${school[area]}`, () => school.name)];
      }),
    ),
    school: won(schoolRows(all).filter(isOwn), 'among all schools', () => school.name),
    class: [...classes(all, 'all schools'), ...classes(all.filter(isOwn), school.name)],
    pupil: [...pupils(all, 'all schools'), ...pupils(all.filter(isOwn), school.name)],
  };
  return event.leaderboards.filter(({ enabled }) => enabled).flatMap(({ type }) => byKind[type] ?? []);
}
