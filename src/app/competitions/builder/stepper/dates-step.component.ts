/*
 * Lets the teacher pick the days and times of a battle and whether it recurs, working directly on
 * the parent's form. The form's value determines which days can be picked and whether recurrence
 * is offered. The two handlers write a picked day back together with default times, and that
 * change in turn updates those limits.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BuilderDialogsService } from '#app/competitions/builder/builder-dialogs.service';
import type { CompetitionForm } from '#app/competitions/builder/competition-form';
import { DvDatepickerComponent } from '#app/competitions/builder/dates/dv-datepicker.component';
import { DvTimepickerComponent } from '#app/competitions/builder/dates/dv-timepicker.component';
import { TimepickerService } from '#app/competitions/builder/dates/timepicker.service';
import { DateFactory } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { serverClock } from '#app/core/state/server-clock';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';

/** The days and times of a new battle, and whether it recurs. */
@Component({
  selector: 'qlv-dates-step',
  imports: [
    DatePipe,
    DvButtonComponent,
    DvCheckboxComponent,
    DvDatepickerComponent,
    DvIconComponent,
    DvTimepickerComponent,
    TranslatePipe,
  ],
  templateUrl: './dates-step.component.html',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      gap: var(--space-5);
    }
    dv-datepicker {
      flex: 2 1 460px;
    }
    .times {
      flex: 1 1 260px;
      justify-items: start;
    }
    .past {
      display: flex;
      align-items: start;
      gap: var(--space-2);
    }
  `,
})
export class DatesStepComponent {
  private readonly timepicker = inject(TimepickerService);
  protected readonly dialogs = inject(BuilderDialogsService);

  readonly form = input.required<CompetitionForm>();

  /**
   * Taken once when the step is created, so `maxDate` doesn't move while the step is open.
   */
  private readonly now = DateFactory.new();
  protected readonly value = rawValueOf(this.form);
  protected readonly daily = RecurringPeriod.Day;
  protected readonly sentences = {
    [RecurringPeriod.Day]: 'competition.recurEveryDay',
    [RecurringPeriod.Week]: 'competition.recurEveryWeek',
    [RecurringPeriod.Month]: 'competition.recurEveryMonth',
  };

  protected readonly maxDate = this.now.add(6, 'month');
  /**
   * While the end is still to be picked, no day before the start can be. In a series it can, and becomes the new start.
   */
  protected readonly minDate = computed(() => {
    const { startDate, endDate, recurring } = this.value();
    // Null sets no lower limit. It applies before a start is picked and again once both days are,
    // when the next pick may begin a new range.
    if (!startDate || endDate) return null;
    // With a start on 10 May and no end, a single battle allows days from 10 May on, a series any
    // day from today.
    return recurring ? this.now : startDate;
  });
  protected readonly recurringHidden = computed(() => {
    const { startTs, endTs } = this.value();
    // Both times must have passed. A battle that began yesterday and ends tomorrow keeps the
    // option, and so does one with a missing time, which counts as not passed.
    return [startTs, endTs].every((time) => time?.isBefore(serverClock.now()));
  });
  protected readonly recurringDisabled = computed(() => {
    const { startTs, endTs } = this.value();
    // `diff` counts whole months: 1 to 31 January gives 0 and may recur, 1 January to 1 February
    // gives 1 and may not. A missing time doesn't disable the option.
    return !!startTs && !!endTs?.diff(startTs, 'month');
  });

  protected startDateChange(day: Date): void {
    const startDate = DateFactory.new(day);
    // Both defaults belong to the picked day, so the battle ends on the day it starts until an end
    // is picked.
    const [startTs, endTs] = [
      this.timepicker.getDefaultStartTime(startDate),
      this.timepicker.getDefaultEndTime(startDate),
    ];
    // Patched together, so the form as a whole reports one change in which day and times match.
    this.form().patchValue({ startDate, startTs, endTs });
  }

  /**
   * Null clears the end. The battle then falls back to the day of its start: clearing 12 May from
   * a battle that starts on 10 May sets the default end time of 10 May.
   */
  protected endDateChange(day: Date | null): void {
    const endDate = day && DateFactory.new(day);
    const lastDay = endDate ?? DateFactory.new(this.form().controls.startTs.value);
    this.form().patchValue({ endDate, endTs: this.timepicker.getDefaultEndTime(lastDay) });
  }
}
