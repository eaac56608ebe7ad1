import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  input,
  linkedSignal,
  output,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { DateRange, MatCalendar, type MatCalendarCellClassFunction } from '@angular/material/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory, type DateValue } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

const toDay = (value: DateValue): Date | null => (value ? DateFactory.new(value).startOf('day').toDate() : null);

/** A month's calendar that picks a range of days or one day. A template in its content replaces the side panel. */
@Component({
  selector: 'dv-datepicker',
  imports: [DatePipe, MatCalendar, NgTemplateOutlet, TranslatePipe],
  templateUrl: './dv-datepicker.component.html',
  styleUrl: './dv-datepicker.component.scss',
  providers: [provideCalendar()],
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class DvDatepickerComponent {
  readonly isRangeSelector = input(true);
  /** No host passes this, `title` or `dateFormat` yet. */
  readonly calendarWidth = input('296px');
  /** Stands above the date in the side panel when one day is picked. By default it says "Select Date". */
  readonly title = input<string>();
  /** Any time of day will do in this date and the next three: only the day counts. */
  readonly minDate = input(null, { transform: toDay });
  readonly maxDate = input(null, { transform: toDay });
  readonly startDate = input(null, { transform: toDay });
  readonly endDate = input(null, { transform: toDay });
  readonly dateFormat = input('ddd Do MMM YYYY');
  /** The start is fixed, and every press on a day sets the end. */
  readonly startDateDisabled = input(false);
  readonly dateFilter = input<(date: Date) => boolean>();
  readonly dateClass = input<MatCalendarCellClassFunction<Date>>(() => '');

  /** Tells the picked day, at midnight. In a range each press tells the start first, and then the end. */
  readonly startDateChange = output<Date>();
  readonly endDateChange = output<Date | null>();
  /** No host listens to this yet. */
  readonly invalidSelection = output<string>();

  private readonly calendar = viewChild.required<MatCalendar<Date>>(MatCalendar);
  protected readonly panel = contentChild(TemplateRef);
  protected readonly start = linkedSignal(this.startDate);
  protected readonly end = linkedSignal(this.endDate);
  protected readonly selected = computed(() =>
    this.isRangeSelector() ? new DateRange(this.start(), this.end()) : this.start(),
  );
  /** The calendar doesn't draw its days anew for other classes, but it does for another filter function. */
  protected readonly filter = computed(() => {
    this.dateClass();
    const allows = this.dateFilter();
    return (date: Date) => allows?.(date) ?? true;
  });

  constructor() {
    // When the shown month has no day left to pick, the calendar turns to the first month that has one.
    afterRenderEffect(() => {
      const [calendar, earliest] = [this.calendar(), this.minDate()];
      if (earliest && calendar.activeDate < earliest) calendar.activeDate = earliest;
    });
  }

  pick(day: Date | null): void {
    if (!day) return;
    if (day < (this.minDate() ?? day) || day > (this.maxDate() ?? day)) {
      this.invalidSelection.emit('Selected date is out of the allowed range.');
      return;
    }
    const [start, end] = this.isRangeSelector() ? this.rangeWith(day) : [day, null];
    this.start.set(start);
    this.end.set(end);
    this.startDateChange.emit(start);
    if (this.isRangeSelector()) this.endDateChange.emit(end);
  }

  private rangeWith(day: Date): [Date, Date | null] {
    const start = this.start();
    if (start && this.startDateDisabled()) return [start, day];
    if (!start || this.end()) return [day, null];
    return day < start ? [day, start] : [start, day];
  }
}
