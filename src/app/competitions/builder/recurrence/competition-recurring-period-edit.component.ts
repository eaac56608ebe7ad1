import { Component, computed, inject, signal } from '@angular/core';
import type { MatCalendarCellClassFunction } from '@angular/material/datepicker';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompetitionFormValue } from '#app/competitions/builder/competition-form';
import { DvDatepickerComponent } from '#app/competitions/builder/dates/dv-datepicker.component';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { listedSeries } from '#app/competitions/writing/listed-series';
import {
  calculateBattleCount,
  calculateRecurringDates,
  isValidRecurringDate,
} from '#app/competitions/writing/recurrence';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvSegmentedButtonComponent } from '#app/kit/dv/chips/dv-segmented-button.component';
import { occurrenceMarks } from './occurrence-marks';

interface Frequency {
  recurringPeriod: RecurringPeriod;
  /** The end of the last day on which a battle starts. */
  recurringUntilTs: Date;
}

export interface ChosenFrequency extends Frequency {
  /** The number of battles that the change adds. It is negative when the change deletes some. */
  added: number;
}

/** A battle that exists; `latest` gives the form's value with what colleagues have changed meanwhile. */
export interface SavedBattle {
  id: number;
  latest: () => Promise<CompetitionFormValue>;
}
export type RecurrenceToEdit = CompetitionFormValue & { saved?: SavedBattle };

/**
 * How often a battle can recur, and for how many whole hours it may last at most to do so. One that lasts a whole week
 * may recur weekly, but one that lasts a whole day may not recur daily.
 */
const periods = [
  { value: RecurringPeriod.Day, label: 'competition.daily', unit: 'day', hours: 23 },
  { value: RecurringPeriod.Week, label: 'competition.weekly', unit: 'week', hours: 168 },
  { value: RecurringPeriod.Month, label: 'competition.monthly', unit: 'month', hours: Infinity },
] as const;

/** Chooses how often a battle recurs, and until when. The series of a battle that exists is saved at once. */
@Component({
  selector: 'qlv-competition-recurring-period-edit',
  imports: [
    CompetitionsDialogComponent,
    DatePipe,
    DvButtonComponent,
    DvDatepickerComponent,
    DvSegmentedButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-recurring-period-edit.component.html',
  styleUrl: './competition-recurring-period-edit.component.scss',
})
export class CompetitionRecurringPeriodEditComponent {
  private readonly data = inject<RecurrenceToEdit>(MAT_DIALOG_DATA);
  private readonly id = this.data.saved?.id;
  private readonly competitionService = inject(CompetitionService);

  private readonly start = DateFactory.new(this.data.startTs);
  private readonly end = DateFactory.new(this.data.endTs);
  private readonly initialUntil =
    this.data.recurringUntilTs && DateFactory.new(this.data.recurringUntilTs).endOf('day');

  protected readonly isRecurring = !!this.data.recurringPeriod;
  protected readonly isSavedSeries = !!this.id && this.isRecurring;
  protected readonly applyText = this.id && !this.isRecurring ? 'competition.createBattles' : 'COMMON.apply';
  protected readonly choices = periods.filter(({ hours }) => this.end.diff(this.start, 'hour') <= hours);
  protected readonly period = signal(this.choices.length === 1 ? RecurringPeriod.Month : this.data.recurringPeriod);
  protected readonly until = signal(this.initialUntil);

  protected readonly latest = this.start.add(1, 'year');
  protected readonly earliest = computed(() => {
    const { unit } = periods.find(({ value }) => value === this.period()) ?? this.choices[0];
    return this.start.add(1, unit).startOf('day');
  });
  protected readonly dateFilter = computed(() => {
    const period = this.period();
    return (date: Date) => isValidRecurringDate(date, this.start, period);
  });
  protected readonly dateClass = computed((): MatCalendarCellClassFunction<Date> => {
    const [period, until] = [this.period(), this.until()];
    if (!period || !until) return () => '';
    const first = { start: this.start.valueOf(), end: this.end.valueOf() };
    const marks = occurrenceMarks([first, ...calculateRecurringDates(this.start, this.end, period, until)]);
    return (date, view) => (view === 'month' ? [...(marks.get(date.getTime()) ?? [])] : '');
  });

  /** What the teacher has chosen. Null while a part is missing, or when it is what the battle has already. */
  protected readonly frequency = computed((): Frequency | null => {
    const [period, until] = [this.period(), this.until()];
    if (!period || !until || (period === this.data.recurringPeriod && until.isSame(this.initialUntil))) return null;
    return { recurringPeriod: period, recurringUntilTs: until.toDate() };
  });
  private readonly isPlannedAnew = computed(() => this.period() !== this.data.recurringPeriod);
  /**
   * The battles that the saved series still has, for counting those that the change deletes: its dates don't tell how
   * many are left.
   */
  protected readonly series = listedSeries(
    this.id,
    this.start.valueOf(),
    () =>
      !!this.id &&
      !!this.initialUntil &&
      !!this.frequency() &&
      (this.isPlannedAnew() || !!this.until()?.isBefore(this.initialUntil)),
  );
  /** The number of battles that the change adds. It is negative when the change deletes some. */
  protected readonly count = computed(() => {
    const { recurringPeriod } = this.data;
    const planned = calculateBattleCount(this.start, this.end, this.period(), this.until());
    if (!this.id) return planned;
    if (!this.series.hasValue()) {
      return planned - calculateBattleCount(this.start, this.end, recurringPeriod, this.initialUntil);
    }
    const startingAfter = (time: Dayjs | null) =>
      this.series.value()!.filter(({ startTs }) => time?.isBefore(startTs)).length;
    return this.isPlannedAnew() ? planned - 1 - startingAfter(this.start) : -startingAfter(this.until());
  });

  protected readonly apply = saveAndClose(
    async (frequency: Frequency) => {
      const { saved } = this.data;
      if (!saved) return;
      const value = { ...(await saved.latest()), ...frequency, recurring: true };
      await this.competitionService.updateAllRecurringCompetitons(saved.id, value);
    },
    (frequency): ChosenFrequency => ({ ...frequency, added: this.count() }),
  );

  protected choose(period: RecurringPeriod): void {
    this.period.set(period);
    this.until.set(null);
  }

  /** Takes the last day of the series; the calendar offers none that isn't allowed. */
  protected pickUntil(day: Date): void {
    this.until.set(DateFactory.new(day).endOf('day'));
  }
}
