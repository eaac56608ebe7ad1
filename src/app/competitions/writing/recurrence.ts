import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';

/** Milliseconds, or a date of any kind. */
export type Instant = { valueOf(): number };

/** Milliseconds. */
export interface RecurringOccurrence {
  start: number;
  end: number;
}

type Period = RecurringPeriod | null | undefined;

/** By the device's calendar, at the same time of day. A day that the next month lacks rolls over into the one after. */
function next(ms: number, period: Period): number {
  const date = new Date(ms);
  if (period === RecurringPeriod.Day) return date.setDate(date.getDate() + 1);
  if (period === RecurringPeriod.Week) return date.setDate(date.getDate() + 7);
  return period === RecurringPeriod.Month ? date.setMonth(date.getMonth() + 1) : Infinity;
}

/** The occurrences after the first, each as long as the first, that begin no later than `until`. */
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

/** With the first one. */
export const calculateBattleCount = (start: Instant, end: Instant, period: Period, until?: Instant | null): number =>
  1 + (until ? calculateRecurringDates(start, end, period, until).length : 0);

/** The day of the last battle once the first begins at `start`: a series that moves keeps its number of battles. */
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
