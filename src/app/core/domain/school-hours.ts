import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { Weekday } from '#app/core/net/endpoints/school/org-records';
import type { OrgRecord } from '#app/core/session/account/session-records';
import type { SessionRecord } from './session-record';

const termDate = 'DD-MM-YYYY';
const weekdays: readonly Weekday[] = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

/**
 * Whether a session may be played now. One that is meant for outside school hours may not be played within them on a
 * day of term.
 * @param now the present time in the school's time zone
 */
export function mayBePlayed(
  session: Pick<SessionRecord, 'outside_school_hours'>,
  org: OrgRecord | null,
  now: Dayjs,
): boolean {
  if (!Number(session.outside_school_hours ?? 0)) return true;
  const inTerm = (org?.termDates ?? []).some((start, index) => {
    const end = org?.termEndDates?.[index];
    return end && now.isAfter(DateFactory.new(start, termDate)) && now.isBefore(DateFactory.new(end, termDate));
  });
  const hours = org?.schoolHours?.[weekdays[now.day()]];
  if (!inTerm || !hours?.[0] || !hours[1]) return true;
  const [start, end] = hours.map((time) => time.padStart(5, '0'));
  const clock = now.format('HH:mm');
  return !(clock > start && clock < end);
}
