/** An organisation's sign-in curfew: a record, or the start and end times in one text with a blank between. */
export type Curfew = string | { active?: unknown; startTime?: string | null; endTime?: string | null };

/** Times of day as "HH:mm" or "HH:mm:ss". */
export interface CurfewWindow {
  startTime: string;
  endTime: string;
}

/** None when the curfew is off or incomplete. The times themselves are not checked. */
export function normaliseCurfew(curfew: Curfew | null | undefined): CurfewWindow | null {
  if (!curfew) return null;
  if (typeof curfew === 'string') {
    const [startTime, endTime] = curfew.split(' ');
    return startTime && endTime ? { startTime, endTime } : null;
  }
  const { active, startTime, endTime } = curfew;
  return Number(active) && startTime && endTime ? { startTime, endTime } : null;
}
