import type { RecurringOccurrence } from '#app/competitions/writing/recurrence';
import { DateFactory } from '#app/core/display/date-factory';

/**
 * Gives each day with a battle its style classes in the calendar; the key is the day's midnight in milliseconds. Two
 * battles that share a day run into each other.
 */
export function occurrenceMarks(occurrences: readonly RecurringOccurrence[]): Map<number, Set<string>> {
  const midnight = (ms: number) => DateFactory.new(ms).startOf('day').valueOf();
  const days = occurrences.map(({ start, end }) => ({ first: midnight(start), last: midnight(end) }));
  const marks = new Map<number, Set<string>>();
  const mark = (day: number, name: string) => marks.set(day, (marks.get(day) ?? new Set<string>()).add(name));

  for (const [place, { first, last }] of days.entries()) {
    for (let day = first; day <= last; day = DateFactory.new(day).add(1, 'day').valueOf()) mark(day, 'occurrence');
    if (days[place - 1]?.last !== first) mark(first, 'occurrence-start');
    if (days[place + 1]?.first !== last) mark(last, 'occurrence-end');
  }
  return marks;
}
