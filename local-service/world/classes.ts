/*
 * Creates, changes, deletes and restores classes, and builds the records that screens read.
 * Deleting only sets a flag on the class and, for maths, on its pupils. The pupils keep the class
 * in their bandIds, which is how restoreBands finds them again. Sections are kept in a table of
 * their own and point to their class.
 */
import { RoleId } from '#app/core/state/codes';
import { type Call, Refusal } from '#local/http/calls';
import { type Band, type BandType, type User } from '#local/world/records';
import { bandRecord, pupilRecord } from '#local/world/summary';
import { type World } from '#local/world/world';

/** A group within a class with tables of its own. */
export interface Section {
  readonly id: number;
  /**
   * The only link to the class, by which sectionRecords picks out its sections.
   */
  readonly bandId: number;
  name: string;
  studentIds: number[];
  tables: number[];
  /** Text or rows as the weekly schedule's editor makes them. */
  schedule: unknown;
  atm: unknown;
}

export interface BandForm {
  id?: number | string;
  name?: string;
  /**
   * Wins over type when a form has both. Neither has an effect on a class that exists.
   */
  band_type?: BandType;
  type?: BandType;
  tables?: number[];
  showChart?: 'yes' | 'no';
}

export const sectionsOf = (world: World) => world.table<Section>('sections');

export function saveBand(call: Call, orgId: number, form: BandForm): Band {
  const { world } = call;
  const known = form.id ? call.bandOf(form.id) : undefined;
  // A name of nothing but spaces counts as missing. A known class then keeps its name, and a new
  // one is refused.
  const name = form.name?.trim() || known?.name;
  if (!name) throw new Refusal(422, { error: 'invalidData', message: 'A class needs a name.' });
  // The known type comes first, so editing never turns a maths class into a pastoral one.
  const type = known?.type ?? form.band_type ?? form.type ?? 'maths';
  // Leaving out the class itself lets it be saved under its present name. Names need to differ
  // only within a type, so a maths and a pastoral class may both be called '4B'.
  const twin = world.bandsOf(orgId).some((band) => band !== known && band.type === type && band.name === name);
  if (twin) throw new Refusal(409, { error: 'nameTaken', message: `There is a class named ${name} already.` });
  // Both refusals lie above this line, so a refused form leaves a known class unchanged.
  const band: Band = known ?? { id: world.nextId(), orgId, name, type, tables: [], showChart: 'yes', shopLockEndTs: 0 };
  band.name = name;
  band.tables = form.tables ?? band.tables;
  band.showChart = form.showChart ?? band.showChart;
  world.bands.set(band.id, band);
  return band;
}

/** Deletes classes. The pupils of a maths class are deleted too; those of a pastoral class stay without one. */
export function deleteBands(call: Call, ids: readonly (number | string)[]): void {
  for (const id of ids) {
    const band = call.bandOf(id);
    if (band.type === 'maths') for (const pupil of call.world.pupilsOf(band)) pupil.deleted = true;
    band.deleted = true;
  }
}

export function restoreBands({ world, orgOf }: Call, ids: readonly (number | string)[]): void {
  for (const id of ids) {
    const band = world.bands.get(Number(id));
    // Unknown ids and classes that are not deleted are passed over without an error.
    if (!band?.deleted) continue;
    // The result is not used. The call stands before the changes so that, if orgOf refuses, the
    // class stays deleted.
    orgOf(band.orgId);
    band.deleted = false;
    for (const user of world.users.values()) if (user.bandIds.includes(band.id)) user.deleted = false;
  }
}

export function bandWithPupils(world: World, band: Band, viewer: User) {
  const users = world.pupilsOf(band).map((user) => pupilRecord(world, user));
  return { ...bandRecord(world, band, viewer), users };
}

/**
 * Only a class of the given type counts: a pupil with just a maths class is listed for 'pastoral'
 * but not for 'maths'.
 */
export function ungrouped(world: World, orgId: number, type: BandType): User[] {
  return world
    .usersOf(orgId)
    .filter(
      ({ role, bandIds }) => role === RoleId.Student && !bandIds.some((id) => world.bands.get(id)?.type === type),
    );
}

/** The groups within a class, under the names that the class screens read. */
export function sectionRecords(world: World, band: Band) {
  return [...sectionsOf(world).values()]
    .filter(({ bandId }) => bandId === band.id)
    .map(({ id, name, studentIds, tables, schedule, atm }) => ({
      id,
      band_id: band.id,
      name,
      studentIds,
      schedule,
      atm,
      settings: { tables },
    }));
}
