import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';

/** A point in time: milliseconds, or any kind of date. */
export type Instant = { valueOf(): number };

/** Start and end of one battle of a series, in milliseconds. */
export interface RecurringOccurrence {
  start: number;
  end: number;
}

type Period = RecurringPeriod | null | undefined;

/**
 * The same time of day a day, week or month later, by the device's calendar. A day that the next month lacks becomes
 * one of the month after.
 */
function next(ms: number, period: Period): number {
  const date = new Date(ms);
  if (period === RecurringPeriod.Day) return date.setDate(date.getDate() + 1);
  if (period === RecurringPeriod.Week) return date.setDate(date.getDate() + 7);
  return period === RecurringPeriod.Month ? date.setMonth(date.getMonth() + 1) : Infinity;
}

/**
 * The later battles of a series, without the first one. Each is as long as the first, and starts no later than `until`.
 */
export function calculateRecurringDates(
  start: Instant,
  end: Instant,
  period: Period,
  until: Instant,
): RecurringOccurrence[] {
  const length = end.valueOf() - start.valueOf();
  const later: RecurringOccurrence[] = [];
  for (let at = next(start.valueOf(), period); at <= until.valueOf(); at = next(at, period)) {
    later.push({ start: at, end: at + length });
  }
  return later;
}

/** The number of battles in a series, with the first one. */
export const calculateBattleCount = (start: Instant, end: Instant, period: Period, until?: Instant | null): number =>
  1 + (until ? calculateRecurringDates(start, end, period, until).length : 0);

/**
 * Gives a series that moves a new last day, so that it keeps its number of battles.
 * @param before the old start of the first battle
 * @param start its new start
 * @param until the old last day
 */
export function lastDayAfterMove(before: Instant, start: Instant, period: Period, until: Instant): Date {
  const later = calculateRecurringDates(before, before, period, until);
  return new Date(later.reduce((last) => next(last, period), start.valueOf()));
}

/** Whether a series that begins at `start` may have `date` as its last day. */
export function isValidRecurringDate(date: Instant, start: Instant, period: Period): boolean {
  const [day, first] = [new Date(date.valueOf()), new Date(start.valueOf())];
  if (period === RecurringPeriod.Week) return day.getDay() === first.getDay();
  if (period === RecurringPeriod.Month) return day.getDate() === first.getDate();
  return period === RecurringPeriod.Day;
}
