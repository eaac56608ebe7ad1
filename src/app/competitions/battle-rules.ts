import {
  type Competition,
  type CompetitionSearchResult,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import type { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';

type Times = Pick<Competition, 'startTs' | 'endTs'>;

/** The service puts so many battles on a page. */
export const battlesPageSize = 10;

/**
 * Asks for a page of battles. If that page has been emptied meanwhile, the last one comes instead.
 * @param ask fetches a page, counted from 0
 * @param page the wanted page, counted from 1
 */
export async function pageOrLast(
  ask: (page: number) => Promise<CompetitionSearchResult>,
  page: number,
): Promise<CompetitionSearchResult> {
  const found = await ask(page - 1);
  const last = Math.max(1, Math.ceil(found.total / battlesPageSize));
  return !found.data.length && page > last ? pageOrLast(ask, last) : found;
}

/** The lists of battles, in the order in which a page looks for one that isn't empty. */
export const listStatuses = [CompetitionStatus.Active, CompetitionStatus.Upcoming, CompetitionStatus.Past] as const;

/** On a phone or tablet, staff see battles as pupils do. */
export const isStaffView = (store: AppStore): boolean => store.isManager && !store.isMobileBuild;

/** Pupils don't see the results of a battle that hides them; the staff do, on every device. */
export const hidesResultsFrom = (store: AppStore, battle: Pick<Competition, 'hideResults'>): boolean =>
  !store.isManager && hasHiddenResults(battle);

/** Tells a battle from all others in a list. The id alone doesn't: the battles of a series may share it. */
export const panelKeyOf = ({ id, startTs, endTs }: Times & { id: number }): string => `${id}-${startTs}-${endTs}`;

/** Copies a list, with a new record for the battle that has changed. */
export const withChange = (
  battles: readonly Competition[],
  changed: Competition,
  change: Partial<Competition>,
): readonly Competition[] =>
  battles.map((battle) => (panelKeyOf(battle) === panelKeyOf(changed) ? { ...battle, ...change } : battle));

/**
 * A battle is coming up, in play or completed. At the very moment of its start or end none of the three holds. `now` is
 * in milliseconds.
 */
export const isFuture = ({ startTs }: Times, now: number): boolean => startTs > now;
export const isActive = ({ startTs, endTs }: Times, now: number): boolean => startTs < now && now < endTs;
export const isCompleted = ({ endTs }: Times, now: number): boolean => endTs < now;

/** Says in which of the three lists a battle with these times stands. */
export function statusOf({ startTs, endTs }: Partial<Times>): CompetitionStatus {
  if (Number(startTs) > serverClock.now()) return CompetitionStatus.Upcoming;
  return Number(endTs) < serverClock.now() ? CompetitionStatus.Past : CompetitionStatus.Active;
}

/** The service sends `hideResults` as true, as 1 or as "1". */
export const hasHiddenResults = ({ hideResults }: Pick<Competition, 'hideResults'>): boolean => !!Number(hideResults);

function dailyPlayLimitReached({
  dailyLimitMinutes,
  secondsPlayedToday = 0,
}: Pick<Competition, 'dailyLimitMinutes' | 'secondsPlayedToday'>): boolean {
  return !!dailyLimitMinutes && secondsPlayedToday / 60 >= dailyLimitMinutes;
}

/**
 * Whether `now` lies within the hours at which the battle is open each day, in the device's time zone. They may run
 * over midnight.
 */
function isWithinRestrictedHours(
  { restrictedStartTs, restrictedEndTs }: Pick<Competition, 'restrictedStartTs' | 'restrictedEndTs'>,
  now: number,
): boolean {
  const [opens, closes] = [restrictedStartTs, restrictedEndTs].map((ts) => minuteOfDay(ts ?? 0) * 60);
  const second = minuteOfDay(now) * 60 + new Date(now).getSeconds();
  return closes <= opens ? second > opens || second < closes : second > opens && second < closes;
}

/** Says why the player's answers don't count for the battle just now. Null means that they do. */
export function closedBy(battle: Competition, now: number): 'hours' | 'limit' | null {
  if (battle.restrictedTimes && !isWithinRestrictedHours(battle, now)) return 'hours';
  return dailyPlayLimitReached(battle) ? 'limit' : null;
}

function minuteOfDay(ms: number): number {
  const date = new Date(ms);
  return date.getHours() * 60 + date.getMinutes();
}
