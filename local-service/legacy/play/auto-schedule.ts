/*
 * Keeps ladders of levels and the place of pupils on them, in two world tables. Teachers' calls
 * that move, switch or reassign pupils all go through `change`, which merges into the stored place
 * and answers with the new state. `autoSchedule` turns a place into what the client reads, and
 * `Game/playData` uses it too. A pupil without a place counts as switched off.
 */
import { type Call, type Calls, Refusal, adult } from '#local/http/calls';
import type { User } from '#local/world/records';
import { gigConfig, gigLevels } from '#local/play/gigs';
import { type World } from '#local/world/world';

/** A ladder of levels that leads a pupil from table to table. */
interface Schedule {
  readonly id: number;
  name: string;
  /** JSON text */
  levels: string;
}

/** Where a pupil stands on a ladder. */
interface Place {
  /**
   * Switching off keeps the entry, so the pupil goes on from the same level when switched on
   * again.
   */
  enabled: boolean;
  /**
   * May name a ladder that has since been deleted. `autoSchedule` then sends the standard levels.
   */
  scheduleId: number;
  level: number;
}

type OfUser = Call<{ userId: number }>;
type OfSchedule = Call<{ id?: number; name: string; levels: string }>;

/** Five levels for each table. `passRate` goes from five seconds for an answer down to one. */
const standard: Schedule = {
  id: 1,
  name: 'Table by table',
  levels: JSON.stringify(
    gigLevels.flatMap(({ rightTables }) =>
      Array.from({ length: 5 }, (_, step) => ({ tables: rightTables, passRate: 5 - step })),
    ),
  ),
};

const schedules = (world: World) => {
  const table = world.table<Schedule>('autoSchedules');
  // Puts the standard ladder into an empty table. Reach the table through this function: an entry
  // written to it directly beforehand would keep the standard ladder from being added.
  if (!table.size) table.set(standard.id, standard);
  return table;
};
const places = (world: World) => world.table<Place>('autoSchedulePlaces');

/**
 * A pupil's place on the ladder, as the play hub reads it. Automatic tables are off until a teacher switches them on.
 */
export function autoSchedule(world: World, user: User) {
  const place = places(world).get(user.id);
  if (!place?.enabled) return { enabled: false };
  return {
    enabled: true,
    currentLevel: place.level,
    levels: schedules(world).get(place.scheduleId)?.levels ?? standard.levels,
    pass_rate: 5,
    gig: {
      settings: gigConfig,
      atm_levels: gigLevels.map(({ fail_bounce_level }) => fail_bounce_level),
      bounced_level: place.level,
      force: user.gigForced,
    },
  };
}

function change({ world, userOf }: Call, id: number, changes: Partial<Place>) {
  const user = userOf(id);
  // Later parts win: defaults, stored place, changes. For a pupil without a place, setting level 4
  // gives ladder 1, level 4, switched on. For one who was switched off, the stored `enabled:
  // false` beats the default, so a new level does not switch them on.
  places(world).set(user.id, {
    enabled: true,
    scheduleId: standard.id,
    level: 1,
    ...places(world).get(user.id),
    ...changes,
  });
  return autoSchedule(world, user);
}

const save = adult(({ world, body }: OfSchedule) => {
  // Serves both adding and saving: without an id a new ladder is made, with one the stored ladder
  // is replaced.
  const id = body.id ?? world.nextId();
  const entry: Schedule = { id, name: body.name, levels: body.levels };
  schedules(world).set(id, entry);
  return entry;
});

export const legacyAutoSchedule: Calls = {
  'Game/autoScheduleRefresh': ({ world, userOf, body }: OfUser) => autoSchedule(world, userOf(body.userId)),
  'Game/userAutoscheduleData': ({ world, me }) => autoSchedule(world, me),
  'Game/autoSchedules': adult(({ world }) => [...schedules(world).values()]),
  'Game/addAutoSchedule': save,
  'Game/saveAutoSchedule': save,
  'Game/deleteAutoSChedule': adult(({ world, body }: Call<{ id: number }>) => {
    // The standard ladder has to stay, because new places start on it.
    if (body.id === standard.id) throw new Refusal(403, { error: 'notAllowed' });
    // Pupils' places are left alone. Those on the deleted ladder keep their level number and get
    // the standard levels.
    return { ok: schedules(world).delete(Number(body.id)) };
  }),
  'Game/setAutoScheduleUserLevel': adult((call: Call<{ userId: number; level: number }>) =>
    change(call, call.body.userId, { level: Number(call.body.level) }),
  ),
  'Game/autoScheduleUserEnabled': adult((call: Call<{ userId: number; enabled: boolean }>) =>
    change(call, call.body.userId, { enabled: call.body.enabled }),
  ),
  'Game/setUsersAutoSchedule': adult((call: Call<{ userIds: number[]; autoScheduleId: number }>) =>
    call.body.userIds.map((id) => change(call, id, { scheduleId: Number(call.body.autoScheduleId) })),
  ),
  'Game/recreateAutoScheduleUser': adult((call: Call<{ userIds: number[] }>) =>
    call.body.userIds.map((id) => change(call, id, { level: 1 })),
  ),
  'Game/classAtmResults': adult(({ world, bandOf, body }: Call<{ bandId: number }>) => ({
    students: world.pupilsOf(bandOf(body.bandId)).map((user) => {
      const { id, firstName: first_name, lastName: last_name } = user;
      const place = places(world).get(id);
      // `atm` is undefined for a pupil without a place. A place that is switched off is still
      // listed with its level.
      return { id, first_name, last_name, atm: place && { level: place.level, stats: { levelAttempts: {} } } };
    }),
    schedules: [...schedules(world).values()],
  })),
  'Game/baselineSettings': () => gigConfig,
};
