import { DateRange } from '@angular/material/datepicker';
import { DateFactory } from '#app/core/display/date-factory';

const termDayFormat = 'DD-MM-YYYY';

/** A school's year. Each list has one entry for each term, in the same order. Days are written "DD-MM-YYYY". */
export interface SchoolTerms {
  termDates: string[];
  termEndDates: string[];
  /** The half-term holiday of each term; empty or missing for a term without one. */
  holidayDates: string[];
  holidayDatesEnd: string[];
  /** Nothing reads or sets this yet. */
  term_names?: string[];
}

/** The beginning of that day; null for a text that is no day. */
export function termDay(text: string | null | undefined): Date | null {
  const day = text ? DateFactory.new(text, termDayFormat) : null;
  return day?.isValid() ? day.toDate() : null;
}

export function termRange(start: string | undefined, end: string | undefined): DateRange<Date> | null {
  const [first, last] = [termDay(start), termDay(end)];
  return first && last ? new DateRange(first, last) : null;
}

/** A copy of the list in which the term has this day. Terms before it that had no day get an empty entry. */
export function withDay(days: readonly string[], index: number, day: Date | null): string[] {
  const length = Math.max(days.length, index + 1);
  return Array.from({ length }, (_, at) =>
    at === index ? DateFactory.new(day).format(termDayFormat) : (days[at] ?? ''),
  );
}
