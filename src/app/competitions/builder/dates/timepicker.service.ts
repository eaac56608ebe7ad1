import { inject, Service } from '@angular/core';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { MinuteRounding } from '#app/kit/fields/minute-rounding';

/** Battles start and end at full five minutes. */
export const minutesInterval = 5;

const weekdays = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'] as const;

/** The times that a battle gets when only its days are chosen, in the device's time zone. */
@Service()
export class TimepickerService {
  private readonly store = inject(AppStore);

  getDefaultStartTime(date: Dayjs): Dayjs {
    if (this.isToday(date)) {
      const now = DateFactory.new();
      const rounding = { interval: minutesInterval, direction: 'up', preserveSpecialCases: true } as const;
      const next = MinuteRounding.roundMinutes(now, rounding);
      // In the last minutes of a day the next step would be tomorrow, after the battle's end.
      return next.isSame(now, 'day') ? next : now;
    }
    const start = this.getSchoolHoursForDate(date)?.start;
    return start ? this.applyTimeToDate(date, start) : date.startOf('day');
  }

  getDefaultEndTime(date: Dayjs): Dayjs {
    return date.endOf('day');
  }

  /** The hours of the school day, as "H:mm". */
  getSchoolHoursForDate(date: Dayjs): { start: string; end: string } | null {
    const hours = this.store.org?.schoolHours?.[weekdays[date.day()]];
    return hours ? { start: hours[0], end: hours[1] } : null;
  }

  /** @param time as "H:mm" */
  applyTimeToDate(date: Dayjs, time: string): Dayjs {
    const [hour, minute] = time.split(':').map(Number);
    return date.hour(hour).minute(minute).startOf('minute');
  }

  isToday(date: Dayjs): boolean {
    return date.isSame(DateFactory.new(), 'day');
  }
}
