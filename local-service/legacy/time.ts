/*
 * Lists the time zones that the runtime's Intl knows, with the offset each has at the world's
 * present time, so the same zone can differ between summer and winter. Each name becomes a record
 * through zoneRecord, and a handwritten entry for UTC is added before sorting.
 */
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import { type Calls, open } from '#local/http/calls';

/** A time zone with its present offset, as the client's lists show it. */
function zoneRecord(timeZone: string, now: number): TimezoneRecord {
  // The formatter puts the zone's name after the date, so the last part is the one wanted.
  const named = (timeZoneName: 'short' | 'longOffset') =>
    new Intl.DateTimeFormat('en-GB', { timeZone, timeZoneName }).formatToParts(now).at(-1)!.value;
  // The long form reads like GMT+05:30. A zone level with GMT gives plain GMT, which doesn't
  // match, and the defaults make it +00:00.
  const [, sign = '+', hours = '00', minutes = '00'] = /([+-])(\d\d):(\d\d)/.exec(named('longOffset')) ?? [];
  const place = timeZone.split('/').at(-1)!.replaceAll('_', ' ');
  // The sign is applied to hours and minutes together: GMT-03:30 becomes -1 * (3 + 30 / 60) =
  // -3.5.
  return {
    value: timeZone,
    abbr: named('short'),
    offset: Number(`${sign}1`) * (Number(hours) + Number(minutes) / 60),
    text: `(UTC${sign}${hours}:${minutes}) ${place}`,
    utc: [timeZone],
  };
}

const universal: TimezoneRecord = {
  value: 'Etc/GMT',
  abbr: 'UTC',
  offset: 0,
  text: '(UTC) Coordinated Universal Time',
  utc: ['Etc/GMT', 'Etc/UTC', 'UTC'],
};

/**
 * Sorted from west to east by offset, and by text among zones with the same one.
 */
export const legacyTime: Calls = {
  'Time/timezones': open(({ world }) =>
    [universal, ...Intl.supportedValuesOf('timeZone').map((name) => zoneRecord(name, world.now()))].sort(
      (a, b) => a.offset - b.offset || a.text.localeCompare(b.text),
    ),
  ),
};
