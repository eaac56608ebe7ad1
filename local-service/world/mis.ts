/*
 * Keeps a school's classes and pupils in step with a register that is held beside them. Connecting
 * copies the present classes and pupils into the register and ties both sides together by
 * `wondeId`; after that, a run carries differences from the register over to the school. Classes
 * are matched before pupils, because a pupil can be placed only in a class that the run has
 * matched. Each run leaves an entry with its changes as JSON text.
 */
import type {
  MisSyncChange,
  MisSyncLogEntry,
  SentMisSyncRun,
  WondeSettings,
} from '#app/core/net/endpoints/school/wonde-records';
import { RoleId } from '#app/core/state/codes';
import { newPupil, setBand } from '#local/world/people';
import { type Band, type BandType, type User } from '#local/world/records';
import { type World } from '#local/world/world';

export interface MisClass {
  readonly wondeId: string;
  name: string;
  readonly type: BandType;
  /** Whether the runs keep it and its pupils' places in step. */
  sync: boolean;
}

export interface MisPupil {
  readonly wondeId: string;
  firstName: string;
  lastName: string;
  /** The `wondeId` of each class. */
  classes: string[];
}

/** A school's connection to its information system. The register stands in for that system. */
export interface MisLink {
  wondeId: string;
  status: string;
  settings: WondeSettings;
  classes: MisClass[];
  pupils: MisPupil[];
  /** Newest last. */
  readonly runs: SentMisSyncRun[];
  /** The school has moved to another system, and the staff have yet to see to it. */
  changed: boolean;
}

/** The connections, by the ids of their schools. */
export const misLinks = (world: World) => world.table<MisLink>('misLinks');

/**
 * An empty or absent `wondeId` leaves an account out, so a run neither renames it nor takes it out
 * of its classes.
 */
export const linkedPupils = (world: World, orgId: number): User[] =>
  world.usersOf(orgId).filter(({ wondeId }) => wondeId);

/** Connects a school for the first time. Its register begins with the school's present classes and pupils. */
export function connectSchool(world: World, orgId: number, wondeId: string, status: string): MisLink {
  const classes = world.bandsOf(orgId).map((band) => {
    // Replaces any earlier id, so that it fits the ids that the pupils' `classes` get below: class
    // 12 is "C12" in both.
    band.wondeId = `C${band.id}`;
    return { wondeId: band.wondeId, name: band.name, type: band.type, sync: true };
  });
  const pupils = world
    .usersOf(orgId)
    .filter(({ role }) => role === RoleId.Student)
    .map((user) => {
      user.wondeId ??= `P${user.id}`;
      const { firstName, lastName, bandIds } = user;
      return { wondeId: user.wondeId, firstName, lastName, classes: bandIds.map((id) => `C${id}`) };
    });
  const link: MisLink = { wondeId, status, settings: {}, classes, pupils, runs: [], changed: false };
  misLinks(world).set(orgId, link);
  return link;
}

/** Changes the school to match its register, and notes what was changed. */
export function synchronise(world: World, orgId: number, link: MisLink): void {
  const startTs = world.seconds();
  const log: MisSyncLogEntry[] = [];
  const bands = new Map<string, Band>();
  for (const { wondeId, name, sync } of link.classes) {
    // A class that isn't to be synced, or that the school doesn't have, stays out of `bands`, so
    // no pupil is placed in it below.
    const band = sync && world.bandsOf(orgId).find((band) => band.wondeId === wondeId);
    if (!band) continue;
    bands.set(wondeId, band);
    if (band.name === name) continue;
    const change: MisSyncChange = { type: 'band', action: 'update', prop: 'name', from: band.name, to: name };
    log.push({ type: 'band', action: 'update', changes: [change] });
    band.name = name;
  }

  const users = linkedPupils(world, orgId);
  for (const pupil of link.pupils) {
    const { wondeId, firstName, lastName } = pupil;
    const known = users.find((user) => user.wondeId === wondeId);
    const user = known ?? enrol(world, orgId, pupil);
    const changes = alignPupil(world, user, pupil, bands);
    // A new pupil is noted even when no class could be given, a known one only when something
    // changed.
    if (!known || changes.length)
      log.push({ type: 'user', action: known ? 'update' : 'new', firstName, lastName, changes });
  }
  for (const user of users) {
    // The account itself stays. One that has no classes is passed over, so that later runs don't
    // note the same leaving again.
    if (!user.bandIds.length || link.pupils.some(({ wondeId }) => wondeId === user.wondeId)) continue;
    user.bandIds = [];
    log.push({ type: 'user', action: 'unenroll', firstName: user.firstName, lastName: user.lastName });
  }
  link.runs.push({ startTs, endTs: world.seconds(), classLog: log.length ? JSON.stringify(log) : '' });
}

/**
 * Makes an account for a pupil whom only the register has. With the number 7012, Mila Tarn gets
 * the user name "mila.tarn7012" and the pin "7012".
 */
function enrol(world: World, orgId: number, { wondeId, firstName, lastName }: MisPupil): User {
  const number = world.nextId();
  const username = `${firstName}.${lastName}${number}`.toLowerCase();
  const user = newPupil(world, orgId, {
    firstName,
    lastName,
    username,
    password: String(number),
    pin: String(number).slice(-4),
  });
  // Without this id the next run wouldn't find the account and would enrol the pupil again.
  user.wondeId = wondeId;
  return user;
}

function alignPupil(world: World, user: User, pupil: MisPupil, bands: ReadonlyMap<string, Band>): MisSyncChange[] {
  const changes: MisSyncChange[] = [];
  for (const prop of ['firstName', 'lastName'] as const) {
    if (user[prop] === pupil[prop]) continue;
    changes.push({ type: 'user', action: 'update', prop, from: user[prop], to: pupil[prop] });
    user[prop] = pupil[prop];
  }
  for (const band of pupil.classes.flatMap((id) => bands.get(id) ?? [])) {
    if (user.bandIds.includes(band.id)) continue;
    // This also removes the pupil's former class of the same type, so one entry, such as
    // "mathsMove", stands for the whole move.
    setBand(world, user, band.type, band.id);
    changes.push({ type: 'user', action: `${band.type}Move`, name: band.name });
  }
  return changes;
}
