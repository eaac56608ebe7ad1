import { calculateRecurringDates, type RecurringOccurrence } from '#app/competitions/writing/recurrence';
import type { CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { type Battle, battles } from '#local/play/battles';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** The fields that are taken over from a request as they are. Times and recurrence are not among them. */
const ruleNames = [
  'name',
  'settings',
  'groups',
  'restrictedTimes',
  'restrictedStartTs',
  'restrictedEndTs',
  'dailyLimitEnabled',
  'dailyLimitMinutes',
  'hideResults',
] as const;

const rulesOf = (payload: CompetitionPayload): CompetitionPayload =>
  structuredClone(
    Object.fromEntries(ruleNames.filter((name) => payload[name] !== undefined).map((name) => [name, payload[name]])),
  );

const single = { recurringPeriod: null, recurringUntilTs: null, recurringParentId: null, parentStartTs: null };

const endOfDay = (ms: number) => new Date(ms).setHours(23, 59, 59, 999);

/**
 * Adds a battle, with all its dates if it recurs.
 * @returns the first of them
 */
export function addBattle(world: World, orgId: number, payload: CompetitionPayload, owner?: User): Battle {
  const battle: Battle = {
    id: world.nextId(),
    orgId,
    type: 'battle',
    name: 'Battle',
    settings: {},
    groups: [],
    startTs: Number(payload.startTs),
    endTs: Number(payload.endTs),
    ...single,
    ownerUserSalutation: owner?.salutation ?? '',
    ownerUserLastname: owner?.lastName ?? '',
  };
  battles(world).set(battle.id, battle);
  changeSeries(world, battle, payload);
  return battle;
}

/** All battles of the series, the earliest first. A battle that doesn't recur is a series of its own. */
export function seriesOf(world: World, battle: Battle): Battle[] {
  if (!battle.recurringParentId) return [battle];
  return [...battles(world).values()]
    .filter(({ recurringParentId }) => recurringParentId === battle.recurringParentId)
    .sort((one, other) => one.startTs - other.startTs);
}

export function changeBattle(battle: Battle, payload: CompetitionPayload): void {
  Object.assign(battle, rulesOf(payload), { startTs: Number(payload.startTs), endTs: Number(payload.endTs) });
}

/**
 * Changes a whole series. All its battles get the new rules. With new times, those before `battle` that have not begun
 * are moved, and the later ones are planned anew from it, as the client plans them. A single battle that gets a period
 * and a last date becomes a series.
 */
export function changeSeries(world: World, battle: Battle, payload: CompetitionPayload): void {
  const before = { ...battle };
  const others = seriesOf(world, battle).filter((other) => other !== battle);
  const later = others.filter(({ startTs }) => startTs > before.startTs);
  changeBattle(battle, payload);
  for (const other of others) Object.assign(other, rulesOf(payload));

  const recurringPeriod = payload.recurringPeriod ?? before.recurringPeriod;
  const recurringUntilTs = payload.recurringUntilTs ?? before.recurringUntilTs;
  if (!recurringPeriod || !recurringUntilTs) return;
  battle.recurringParentId ??= world.nextId();

  const isMoved = battle.startTs !== before.startTs || battle.endTs !== before.endTs;
  for (const other of others.filter(({ startTs }) => isMoved && startTs < before.startTs && startTs > world.now())) {
    other.startTs += battle.startTs - before.startTs;
    other.endTs = other.startTs + battle.endTs - battle.startTs;
  }

  const dates = calculateRecurringDates(battle.startTs, battle.endTs, recurringPeriod, recurringUntilTs);
  // As long as only the last date changes, battles that the teacher has deleted don't come back.
  const isKept = ({ start }: RecurringOccurrence) =>
    start > Number(before.recurringUntilTs) || later.some(({ startTs }) => startTs === start);
  const planned = isMoved || recurringPeriod !== before.recurringPeriod ? dates : dates.filter(isKept);
  for (const { id } of later.slice(planned.length)) battles(world).delete(id);
  for (const [place, { start, end }] of planned.entries()) {
    const occurrence = later[place] ?? { ...structuredClone(battle), id: world.nextId() };
    battles(world).set(occurrence.id, Object.assign(occurrence, { startTs: start, endTs: end }));
  }

  const series = seriesOf(world, battle);
  for (const each of series)
    Object.assign(each, { recurringPeriod, recurringUntilTs, parentStartTs: series[0]!.startTs });
}

export function leaveSeries(world: World, battle: Battle): void {
  const rest = seriesOf(world, battle).filter((other) => other !== battle);
  Object.assign(battle, single);
  fitBounds(rest);
}

/**
 * Removes battles.
 * @param gone must all belong to one series
 */
export function removeBattles(world: World, gone: readonly Battle[]): void {
  for (const { id } of gone) battles(world).delete(id);
  if (gone[0]?.recurringParentId) fitBounds(seriesOf(world, gone[0]));
}

/**
 * Puts the first start and the last date of a series into all its battles, where the client reads them. A battle that is
 * left alone recurs no more.
 */
function fitBounds(series: readonly Battle[]): void {
  if (series.length === 1) return void Object.assign(series[0]!, single);
  for (const battle of series) {
    battle.parentStartTs = series[0]!.startTs;
    battle.recurringUntilTs = endOfDay(series.at(-1)!.startTs);
  }
}
