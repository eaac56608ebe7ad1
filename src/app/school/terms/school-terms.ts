import { DateRange } from '@angular/material/datepicker';
import { DateFactory } from '#app/core/display/date-factory';

const termDayFormat = 'DD-MM-YYYY';

/** A school's year. The lists run side by side, one entry for each term; days are written "DD-MM-YYYY". */
export interface SchoolTerms {
  termDates: string[];
  termEndDates: string[];
  /** Half-term holidays; empty or missing for a term without. */
  holidayDates: string[];
  holidayDatesEnd: string[];
  term_names?: string[];
}

/** The start of that day; none for a text that is no day. */
export function termDay(text: string | null | undefined): Date | null {
  const day = text ? DateFactory.new(text, termDayFormat) : null;
  return day?.isValid() ? day.toDate() : null;
}

export function termRange(start: string | undefined, end: string | undefined): DateRange<Date> | null {
  const [first, last] = [termDay(start), termDay(end)];
  return first && last ? new DateRange(first, last) : null;
}

/** A copy of the list with that day for that term; terms before it that had none get an empty entry. */
export function withDay(days: readonly string[], index: number, day: Date | null): string[] {
  const length = Math.max(days.length, index + 1);
  return Array.from({ length }, (_, at) =>
    at === index ? DateFactory.new(day).format(termDayFormat) : (days[at] ?? ''),
  );
}
