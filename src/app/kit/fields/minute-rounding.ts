import type { Dayjs } from '#app/core/display/date-factory';

export const RoundingDirection = { NEAREST: 'nearest', UP: 'up', DOWN: 'down', DIRECTIONAL: 'directional' } as const;
export type RoundingDirection = (typeof RoundingDirection)[keyof typeof RoundingDirection];

interface MinuteRoundingOptions {
  /** Whole minutes, at least 1. */
  interval: number;
  direction?: RoundingDirection;
  /** The time before the user's change: the direction "directional" rounds the way that the user moved. */
  previousValue?: Dayjs;
  /** Leaves 23:59, the end of a day, as it is. */
  preserveSpecialCases?: boolean;
}

const MINUTES_PER_HOUR = 60;
/** Minutes; a longer way between two times is taken to lead across the full hour. */
const MINUTE_WRAPAROUND_THRESHOLD = 30;
const DEFAULT_INTERVAL = 5;

/** Whether it is 23:59, at which days end, and which lies on no grid. */
export const isEndOfDay = (time: Dayjs): boolean => time.hour() === 23 && time.minute() === 59;

/** Keeps the times of pickers on a grid of whole minutes. */
export const MinuteRounding = {
  roundMinutes(value: Dayjs, options: MinuteRoundingOptions): Dayjs {
    const { interval, previousValue } = options;
    if (options.preserveSpecialCases && isEndOfDay(value)) return value;
    const minute = value.minute();
    const onGrid = minute % interval === 0;
    // In steps of five, a time on the grid moves on to the next step, too.
    const up = () => (interval === 5 && onGrid ? minute + 5 : Math.ceil(minute / interval) * interval);
    const down = () => Math.floor(minute / interval) * interval;
    const nearest = () => Math.round(minute / interval) * interval;

    let rounded = minute;
    if (options.direction === 'up') rounded = up();
    else if (!onGrid) {
      if (options.direction === 'down') rounded = down();
      else if (options.direction === 'directional' && previousValue) {
        let way = minute - previousValue.minute();
        if (way > MINUTE_WRAPAROUND_THRESHOLD) way -= MINUTES_PER_HOUR;
        else if (way < -MINUTE_WRAPAROUND_THRESHOLD) way += MINUTES_PER_HOUR;
        rounded = way > 0 ? up() : down();
      } else rounded = nearest();
    }
    const hour = rounded >= MINUTES_PER_HOUR ? value.add(1, 'hour') : value;
    return hour
      .minute(rounded % MINUTES_PER_HOUR)
      .second(0)
      .millisecond(0);
  },

  getNextMinuteInterval(value: Dayjs, interval = DEFAULT_INTERVAL): Dayjs {
    return value.add(Math.ceil(value.minute() / interval) * interval - value.minute(), 'minute');
  },

  mergeDateAndTime(date: Dayjs, time: Dayjs): Dayjs {
    return date.hour(time.hour()).minute(time.minute()).second(time.second());
  },

  // No screen asks for what follows yet

  roundMinutesWithDirection(value: Dayjs, interval: number, previousValue: Dayjs): Dayjs {
    return this.roundMinutes(value, { interval, previousValue, direction: 'directional' });
  },

  /** A step forward from 23:59 leads to the start of the same day, not of the next one. */
  handle2359Transition(previous: Dayjs, next: Dayjs, interval = DEFAULT_INTERVAL): Dayjs {
    if (interval <= 1 || !isEndOfDay(previous)) return next;
    return next.isSame(previous, 'day') && next.hour() !== 0 ? next : previous.startOf('day');
  },
};
