import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CalendarDayDirective } from './calendar-day.directive';
import { weeksOf } from './calendar-month';

/** What the calendar shows now. */
export interface CalendarChange {
  display_date: Date;
  /** The number YYYYMM. */
  month: number;
  month_name: string;
  year: number;
  /** Days of the first and the last cell, which may belong to other months. */
  first_date: Date;
  last_date: Date;
}

/** The earliest month that one can go back to is the December before this year. */
const calendarYearLimit = 2018;

/**
 * A month in whole weeks. The host draws each day:
 * ```html
 * <dt-calendar (change)="load($event)">
 *   <ng-template dtCalendarDay let-day="context"><dt-calendar-cell [day]="day">…</dt-calendar-cell></ng-template>
 * </dt-calendar>
 * ```
 */
@Component({
  selector: 'dt-calendar',
  imports: [DvIconComponent, LoadingComponent, NgTemplateOutlet, TranslatePipe],
  templateUrl: './calendar.component.html',
  styleUrl: './calendar.component.scss',
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class CalendarComponent {
  protected readonly store = inject(AppStore);

  /** A date in the month to show; by default today. */
  readonly displayDate = input<Date | Dayjs | null>();
  readonly min = input<Date | Dayjs | null>();
  readonly max = input<Date | Dayjs | null>();
  /** Weeks begin on Sunday where this can be read as a number, else on Monday. */
  readonly startAtDayOfTheFirstWeek = input<unknown>();
  /** Time zone in which the days begin and end; by default Europe/London. */
  readonly timezone = input<string | null>();
  /** By default the name of the month. */
  readonly title = input<string>();
  readonly headerBg = input('bg-9');
  /** Names the header for the guided tours of the help chat. */
  readonly intercomHeaderTarget = input<string>();
  /** Shows a sign of waiting in the place of the days. */
  readonly loading = input<boolean>();
  /** Lays a sign of waiting over the days. */
  readonly loadingData = input<boolean>();
  readonly leftChevronDisabled = input<boolean>();
  readonly rightChevronDisabled = input<boolean>();

  /** Tells what the calendar shows each time that it is drawn, the first time too. */
  // eslint-disable-next-line @angular-eslint/no-output-native -- the name that its hosts listen to
  readonly change = output<CalendarChange>();

  protected readonly dayTemplate = contentChild(CalendarDayDirective);
  /** A moment in the month on show, in milliseconds: a host that hands the same date back causes no new drawing. */
  private readonly shownAt = linkedSignal(() => DateFactory.new(this.displayDate()).valueOf());
  private readonly shown = computed(() => DateFactory.new(this.shownAt()));
  protected readonly monthName = computed(() => this.shown().format('MMMM'));
  protected readonly weeks = computed(() =>
    weeksOf(this.shown(), {
      firstWeekday: Number.isNaN(Number(this.startAtDayOfTheFirstWeek())) ? 'monday' : 'sunday',
      timezone: this.timezone() || 'Europe/London',
      min: this.min(),
      max: this.max(),
    }),
  );
  protected readonly weekdays = computed(() => this.weeks()[0].map(({ date }) => DateFactory.new(date).format('dddd')));

  constructor() {
    effect(() => {
      const days = this.weeks().flat();
      untracked(() => {
        const shown = this.shown();
        this.change.emit({
          display_date: shown.toDate(),
          month: shown.year() * 100 + shown.month() + 1,
          month_name: this.monthName(),
          year: shown.year(),
          first_date: days[0].date,
          last_date: days[days.length - 1].date,
        });
      });
    });
  }

  protected step(months: 1 | -1): void {
    if (months < 0 && this.shown().year() < calendarYearLimit) return;
    this.shownAt.set(this.shown().add(months, 'month').valueOf());
  }
}
