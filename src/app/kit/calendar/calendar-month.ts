import { DateFactory, type Dayjs } from '#app/core/display/date-factory';

/** One cell of the calendar. */
export interface CalendarDay {
  /** Midnight on the device. */
  date: Date;
  /** Unix seconds of that date's midnight in the calendar's time zone. */
  ts: number;
  /** The same as `ts`. */
  startTs: number;
  /** Unix seconds of the next midnight, 23 or 25 hours later when the clocks change. */
  endTs: number;
  /** "YYYY-MM-DD" */
  key: string;
  /** Whether the day has begun: true for today, too. */
  past: boolean;
  today: boolean;
  this_month: boolean;
  /** Whether the day lies beyond the limits. No screen sets any yet. */
  disabled: boolean;
  weekend: boolean;
  /** The number YYYYMMDD. */
  date_id: number;
  /** "YYYYMM"; no screen reads it yet. */
  yearmonth: string;
  /** "DD" */
  day: string;
}

export interface MonthOptions {
  firstWeekday: 'sunday' | 'monday';
  timezone: string;
  min?: Date | Dayjs | null;
  max?: Date | Dayjs | null;
}

const keyFormat = 'YYYY-MM-DD';

/** Days since the last Monday, for a weekday that is counted from Sunday. */
const fixWeekday = (weekday: number): number => (weekday + 6) % 7;
/** Rounds a number of days up to whole weeks. */
const fixCount = (days: number): number => Math.ceil(days / 7) * 7;
const getDateId = (date: Dayjs): number => date.year() * 10_000 + (date.month() + 1) * 100 + date.date();

/** The whole weeks that cover the month of a date. */
export function weeksOf(displayDate: Dayjs, { firstWeekday, timezone, min, max }: MonthOptions): CalendarDay[][] {
  const now = DateFactory.new();
  const first = displayDate.startOf('month');
  const leading = firstWeekday === 'sunday' ? first.day() : fixWeekday(first.day());
  const count = fixCount(leading + first.daysInMonth());
  const dates = Array.from({ length: count + 1 }, (_, index) => first.add(index - leading, 'day'));
  const midnights = dates.map((date) => DateFactory.new(date.format(keyFormat), null, timezone).unix());
  const days = dates.slice(0, count).map((date, index): CalendarDay => {
    const id = getDateId(date);
    return {
      date: date.toDate(),
      ts: midnights[index],
      startTs: midnights[index],
      endTs: midnights[index + 1],
      key: date.format(keyFormat),
      past: date.isBefore(now),
      today: id === getDateId(now),
      this_month: date.month() === first.month(),
      disabled: (!!min && date.isBefore(min, 'day')) || (!!max && date.isAfter(max, 'day')),
      weekend: date.day() === 0 || date.day() === 6,
      date_id: id,
      yearmonth: String(id).slice(0, 6),
      day: String(id).slice(6),
    };
  });
  return Array.from({ length: count / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7));
}
