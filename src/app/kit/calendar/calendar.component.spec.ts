/*
 * Tests the month grid as a plain function and the stepping between months through the rendered
 * component. The dates are picked for their edges: months that need four, five or six weeks, a
 * change of clocks, and the earliest month that can be reached.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { type MonthOptions, weeksOf } from './calendar-month';
import { type CalendarChange, CalendarComponent } from './calendar.component';

const month = (day: string, options: Partial<MonthOptions> = {}) =>
  weeksOf(DateFactory.new(day), { firstWeekday: 'sunday', timezone: 'Europe/London', ...options });

describe('the calendar', () => {
  // August 2026 begins on a Saturday: 6 leading days and 31 of its own make 37, rounded up to 42,
  // or six weeks. February from a Sunday needs no leading days and fills exactly four.
  it.each([
    ['2026-02-10', 'sunday', '2026-02-01', 4],
    ['2026-08-31', 'sunday', '2026-07-26', 6],
    ['2026-06-15', 'monday', '2026-06-01', 5],
    ['2026-02-10', 'monday', '2026-01-26', 5],
  ] as const)('covers the month of %s from a %s', (day, firstWeekday, first, weeks) => {
    const grid = month(day, { firstWeekday });
    expect([grid[0][0].key, grid.length]).toEqual([first, weeks]);
  });

  it('ends each day at the next midnight of its zone, also when the clocks change', () => {
    const days = month('2026-03-01', { timezone: 'America/New_York' }).flat();
    // Midnight in New York is 05:00 UTC in winter.
    expect(days[0].startTs).toBe(Date.UTC(2026, 2, 1, 5) / 1000);
    // The clocks go forward on 8 March, the cell with index 7, which therefore lasts 23 hours.
    expect(days.slice(6, 9).map(({ startTs, endTs }) => (endTs - startTs) / 3600)).toEqual([24, 23, 24]);
  });

  it('disables the days beyond its limits', () => {
    // The lower limit lies at 15:00, yet the 10th stays enabled, as limits are compared by whole
    // days.
    const days = month('2026-04-01', { min: new Date(2026, 3, 10, 15), max: new Date(2026, 3, 11) }).flat();
    expect(days.filter(({ disabled }) => !disabled).map(({ date_id }) => date_id)).toEqual([20260410, 20260411]);
  });

  it('tells of its first month and of each step, and goes back no further than December 2017', async () => {
    TestBed.configureTestingModule({ imports: [MatIconTestingModule], providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(CalendarComponent);
    const changes: CalendarChange[] = [];
    // Subscribing before the first rendering is what catches the change for the initial month.
    fixture.componentInstance.change.subscribe((change) => changes.push(change));
    fixture.componentRef.setInput('displayDate', new Date(2018, 0, 31));
    await fixture.whenStable();
    // Twice back, then on: the second press changes nothing.
    for (const button of [0, 0, 1]) {
      (fixture.nativeElement as HTMLElement).querySelectorAll('button')[button].click();
      await fixture.whenStable();
    }
    expect(changes.map(({ month }) => month)).toEqual([201801, 201712, 201801]);
  });
});
