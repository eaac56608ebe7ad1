import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { Weekday } from '#app/core/net/endpoints/school/org-records';
import type { OrgRecord } from '#app/core/session/account/session-records';
import type { SessionRecord } from './session-record';

const termDate = 'DD-MM-YYYY';
const weekdays: readonly Weekday[] = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

type SchoolTimes = Pick<OrgRecord, 'termDates' | 'termEndDates' | 'schoolHours'>;

/**
 * Whether a session may be played now. One that has ended may not: without a connection the device still knows it. One
 * that is meant for outside school hours may not be played within them.
 * @param now the present time in the school's time zone
 */
export function mayBePlayed(
  { end, outside_school_hours: isForOutside }: Pick<SessionRecord, 'outside_school_hours'> & { end?: string },
  org: SchoolTimes | null,
  now: Dayjs,
): boolean {
  if (end && now.format('YYYY-MM-DD HH:mm') >= end.slice(0, 16)) return false;
  return !Number(isForOutside ?? 0) || !isInSchoolHours(org, now);
}

/**
 * Whether it is a day of term, and within the school's hours.
 * @param now the present time in the school's time zone
 */
export function isInSchoolHours(org: SchoolTimes | null, now: Dayjs): boolean {
  const inTerm = (org?.termDates ?? []).some((start, index) => {
    const end = org?.termEndDates?.[index];
    return end && now.isAfter(DateFactory.new(start, termDate)) && now.isBefore(DateFactory.new(end, termDate));
  });
  const hours = org?.schoolHours?.[weekdays[now.day()]];
  if (!inTerm || !hours?.[0] || !hours[1]) return false;
  const [start, end] = hours.map((time) => time.padStart(5, '0'));
  const clock = now.format('HH:mm');
  return clock > start && clock < end;
}
