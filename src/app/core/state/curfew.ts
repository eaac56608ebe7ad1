import { DateFactory, serviceZone } from '#app/core/display/date-factory';

/** An organisation's sign-in curfew: a record, or the start and end times in one text with a blank between. */
export type Curfew = string | { active?: unknown; startTime?: string | null; endTime?: string | null };

/** Times of day as "HH:mm" or "HH:mm:ss". */
export interface CurfewWindow {
  startTime: string;
  endTime: string;
}

/** The times of a curfew; null when it is off or incomplete. The times themselves are not checked. */
export function normaliseCurfew(curfew: Curfew | null | undefined): CurfewWindow | null {
  if (!curfew) return null;
  if (typeof curfew === 'string') {
    const [startTime, endTime] = curfew.split(' ');
    return startTime && endTime ? { startTime, endTime } : null;
  }
  const { active, startTime, endTime } = curfew;
  return Number(active) && startTime && endTime ? { startTime, endTime } : null;
}

/**
 * When the hours end in which pupils may be signed in, in milliseconds. Null while the organisation keeps them out;
 * undefined when it has no such hours. The hours may go past midnight.
 */
export function endOfOpenHours(
  org: { curfew?: Curfew | null; timezone?: string; tzLocation?: string } | null | undefined,
): number | null | undefined {
  const hours = normaliseCurfew(org?.curfew);
  if (!hours) return undefined;
  const now = DateFactory.now(org?.tzLocation || org?.timezone || serviceZone);
  const at = (time: string) => {
    const [hour, minute = 0, second = 0] = time.split(':').map(Number);
    return now.hour(hour).minute(minute).second(second).millisecond(0);
  };
  const start = at(hours.startTime);
  const end = at(hours.endTime);
  const isOpen = start.isAfter(end) ? now.isAfter(start) || now.isBefore(end) : now.isAfter(start) && now.isBefore(end);
  return isOpen ? (now.isBefore(end) ? end : end.add(1, 'day')).valueOf() : null;
}

/** Shortens a time of day to "HH:mm". */
export const hoursAndMinutes = (time = ''): string => time.split(':').slice(0, 2).join(':');
