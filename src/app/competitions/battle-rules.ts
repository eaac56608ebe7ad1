import {
  BattleType,
  type Competition,
  type CompetitionSearchResult,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import type { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';

type Times = Pick<Competition, 'startTs' | 'endTs'>;

/** As the service cuts its pages. */
export const battlesPageSize = 10;

/**
 * In the place of a page that has been emptied meanwhile comes the last one.
 * @param ask counts the pages from 0
 * @param page counts from 1
 */
export async function pageOrLast(
  ask: (page: number) => Promise<CompetitionSearchResult>,
  page: number,
): Promise<CompetitionSearchResult> {
  const found = await ask(page - 1);
  const last = Math.max(1, Math.ceil(found.total / battlesPageSize));
  return !found.data.length && page > last ? pageOrLast(ask, last) : found;
}

/** In the order in which a page looks for something to show. */
export const listStatuses = [CompetitionStatus.Active, CompetitionStatus.Upcoming, CompetitionStatus.Past] as const;

/** Boys against girls. */
export const genderKinds: readonly number[] = [
  BattleType.GENDERMATHS,
  BattleType.GENDERPASTORAL,
  BattleType.GENDERYEARGROUP,
  BattleType.GENDERWHOLESCHOOL,
];

/** On a phone or tablet, staff see battles as pupils do. */
export const isStaffView = (store: AppStore): boolean => store.isManager && !store.isMobileBuild;

/** The staff see them on every device. */
export const hidesResultsFrom = (store: AppStore, battle: Pick<Competition, 'hideResults'>): boolean =>
  !store.isManager && hasHiddenResults(battle);

/** The occurrences of a series may share their id. */
export const panelKeyOf = ({ id, startTs, endTs }: Times & { id: number }): string => `${id}-${startTs}-${endTs}`;

/** `now` is in milliseconds throughout. At the very instant of its start or end a battle is in none of the three states. */
export const isFuture = ({ startTs }: Times, now: number): boolean => startTs > now;
export const isActive = ({ startTs, endTs }: Times, now: number): boolean => startTs < now && now < endTs;
export const isCompleted = ({ endTs }: Times, now: number): boolean => endTs < now;

/** The list in which a battle with these times stands. */
export function statusOf({ startTs, endTs }: Partial<Times>): CompetitionStatus {
  if (Number(startTs) > serverClock.now()) return CompetitionStatus.Upcoming;
  return Number(endTs) < serverClock.now() ? CompetitionStatus.Past : CompetitionStatus.Active;
}

/** The service sends the switch as a flag, a number or a number in a text. */
export const hasHiddenResults = ({ hideResults }: Pick<Competition, 'hideResults'>): boolean => !!Number(hideResults);

function dailyPlayLimitReached({
  dailyLimitMinutes,
  secondsPlayedToday = 0,
}: Pick<Competition, 'dailyLimitMinutes' | 'secondsPlayedToday'>): boolean {
  return !!dailyLimitMinutes && secondsPlayedToday / 60 >= dailyLimitMinutes;
}

/** Whether the daily window is open by the device's clock. It may run over midnight; its two bounds are closed. */
function isWithinRestrictedHours(
  { restrictedStartTs, restrictedEndTs }: Pick<Competition, 'restrictedStartTs' | 'restrictedEndTs'>,
  now: number,
): boolean {
  const [opens, closes] = [restrictedStartTs, restrictedEndTs].map((ts) => minuteOfDay(ts ?? 0) * 60);
  const second = minuteOfDay(now) * 60 + new Date(now).getSeconds();
  return closes <= opens ? second > opens || second < closes : second > opens && second < closes;
}

/** Why the player's answers do not count at present; null while they do. */
export function closedBy(battle: Competition, now: number): 'hours' | 'limit' | null {
  if (battle.restrictedTimes && !isWithinRestrictedHours(battle, now)) return 'hours';
  return dailyPlayLimitReached(battle) ? 'limit' : null;
}

function minuteOfDay(ms: number): number {
  const date = new Date(ms);
  return date.getHours() * 60 + date.getMinutes();
}
