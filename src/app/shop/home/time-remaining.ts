import { DateFactory } from '#app/core/display/date-factory';

export interface TimeRemaining {
  days: number;
  hours: number;
  minutes: number;
  seconds: number;
}

/** The time until `end`. Null if that has passed or isn't a date. */
export function timeUntil(end: string, now: number): TimeRemaining | null {
  const left = Math.floor((DateFactory.new(end).valueOf() - now) / 1000);
  if (!(left >= 0)) return null;
  return {
    days: Math.floor(left / 86_400),
    hours: Math.floor(left / 3600) % 24,
    minutes: Math.floor(left / 60) % 60,
    seconds: left % 60,
  };
}
