import dayjs, { type Dayjs } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat.js';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';

dayjs.extend(utc);
dayjs.extend(timezone);
dayjs.extend(customParseFormat);

/** A time in unix seconds on the clocks of a zone. */
export const inZone = (ts: number, zone: string): Dayjs => dayjs.unix(ts).tz(zone);

const dateTime = 'YYYY-MM-DD HH:mm';

export const dateTimeText = (ts: number, zone: string): string => inZone(ts, zone).format(dateTime);

/** Reads "YYYY-MM-DD HH:mm", or any date that JSON brings, on the clocks of a zone; unix seconds. */
export function readDateTime(value: string | number, zone: string): number {
  // A number above 1e11 is in milliseconds.
  if (typeof value === 'number') return value > 1e11 ? Math.floor(value / 1000) : value;
  const read = /[zZ]|[+-]\d\d:?\d\d$/.test(value)
    ? dayjs(value)
    : dayjs.tz(value.slice(0, 16).replace('T', ' '), dateTime, zone);
  return read.unix();
}

/** Turns a day of birth from the forms of the client, "3rd Sep 2015" or "Thu Sep 03 2015", into "03-09-2015". */
export function birthday(text: string): string {
  const day = dayjs(text.replace(/(\d)(st|nd|rd|th)/, '$1'));
  return /[a-z]/i.test(text) && day.isValid() ? day.format('DD-MM-YYYY') : text;
}

/** The midnight before a moment, in the given zone. */
export const dayStart = (ts: number, zone: string): number => inZone(ts, zone).startOf('day').unix();
