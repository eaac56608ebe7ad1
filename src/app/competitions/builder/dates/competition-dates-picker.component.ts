/*
 * Lets the user move the start and end of a battle in a dialog, and closes it with the two
 * resulting dates. The form holds both as full date-times: presses in the calendar replace their
 * days, and the time pickers change hours and minutes in the same controls. The range check, the
 * calendar's earliest day and the limit on the end's time are all computed from that form. At each
 * press the calendar reports the start before the end, and `pickEnd` needs that order because it
 * reads the start from the form.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionValueEditComponent } from '#app/competitions/dialogs/competition-value-edit.component';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';
import { MinuteRounding } from '#app/kit/fields/minute-rounding';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { DvDatepickerComponent } from './dv-datepicker.component';
import { DvTimepickerComponent } from './dv-timepicker.component';
import { minutesInterval } from './timepicker.service';

interface BattleDates {
  startDate: Date;
  endDate: Date;
}
export type DatesToEdit = BattleDates & { recurring: boolean };
/**
 * `changeAll` carries the choice to move the whole series rather than this one battle.
 */
export type EditedDates = BattleDates & { changeAll?: boolean };

/** Rounds a time up to the next five minutes. After 23:55 that is 23:59, so that it stays on its day. */
function onGrid(date: Date): Dayjs {
  const time = DateFactory.new(date);
  const moved = MinuteRounding.getNextMinuteInterval(time, minutesInterval).startOf('minute');
  if (moved.isSame(time, 'day')) return moved;
  // From 23:57 the next step is midnight, so the result is 23:59:59.999. A time within 23:59 is
  // returned as it is, seconds included.
  return time.minute() === 59 ? time : time.endOf('day');
}

/** Asks for new dates of a battle that exists; if it has started, only for its end. It saves nothing itself. */
@Component({
  selector: 'qlv-competition-dates-picker',
  imports: [CompetitionValueEditComponent, DvDatepickerComponent, DvTimepickerComponent, TranslatePipe],
  template: `
    <qlv-competition-value-edit
      [title]="(isFuture ? 'competition.editDateAndTime' : 'competition.editEndDateAndTime') | translate"
      [recurring]="data.recurring"
      [copiesRules]="true"
      [disabled]="!hasChanges() || invalidTimeRange()"
      (onSave)="save($event)"
    >
      <div class="cluster">
        <dv-datepicker
          [startDate]="data.startDate"
          [endDate]="data.endDate"
          [minDate]="minDate()"
          [startDateDisabled]="!isFuture"
          (startDateChange)="pickStart($event)"
          (endDateChange)="pickEnd($event)"
        />
        <div class="cluster times">
          <dv-timepicker
            [label]="'COMMON.startTime' | translate"
            [control]="form.controls.start"
            [disabled]="!isFuture"
          />
          <dv-timepicker [label]="'COMMON.endTime' | translate" [control]="form.controls.end" [config]="endConfig()" />
        </div>
      </div>
      @if (invalidTimeRange()) {
        <p class="text-danger" role="alert">{{ 'competitionBuilder.endsTooEarly' | translate }}</p>
      }
    </qlv-competition-value-edit>
  `,
  styles: `
    dv-datepicker {
      flex: 99 1 460px;
    }
    .times {
      flex: 1 1 230px;
    }
  `,
})
export class CompetitionDatesPickerComponent {
  protected readonly data = inject<DatesToEdit>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<unknown, EditedDates>>(MatDialogRef);

  /**
   * Read once, when the dialog opens. The form's initializer uses it, so it has to stay above the
   * form.
   */
  protected readonly isFuture = this.data.startDate.getTime() > serverClock.now();
  /** The two times carry the day that is picked for them. */
  protected readonly form = new FormGroup({
    start: new FormControl(this.isFuture ? onGrid(this.data.startDate) : DateFactory.new(this.data.startDate), {
      nonNullable: true,
    }),
    end: new FormControl(onGrid(this.data.endDate), { nonNullable: true }),
  });
  private readonly value = rawValueOf(() => this.form);
  /** False between the two presses that pick new days; the end is then on the day of the start. */
  private readonly hasEndDay = signal(true);

  /**
   * The rounding above happens before the constructor subscribes, so it doesn't count: a start of
   * 09:03 shows as 09:05, yet nothing can be saved until the user changes something. Once true it
   * stays true, even if the old value is picked again.
   */
  protected readonly hasChanges = signal(false);
  /**
   * Equal times are invalid too, as a battle needs some length.
   */
  protected readonly invalidTimeRange = computed(() => !this.value().start.isBefore(this.value().end));
  /** No day before the start can be picked while the start is fixed, or the end still to be picked. */
  protected readonly minDate = computed(() => (this.isFuture && this.hasEndDay() ? null : this.value().start));
  /**
   * For a started battle that ends on its first day, the end's picker stops at the start.
   * Otherwise earlier times can be chosen, and `invalidTimeRange` blocks the save.
   */
  protected readonly endConfig = computed(() => {
    const { start, end } = this.value();
    return !this.isFuture && start.isSame(end, 'day') ? { minTime: start } : {};
  });

  constructor() {
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.hasChanges.set(true));
  }

  protected pickStart(day: Date): void {
    const { start } = this.form.controls;
    // The calendar reports the start even when it is fixed. Ignoring that keeps the unrounded time
    // of a started battle, such as 09:03.
    if (this.isFuture) start.setValue(MinuteRounding.mergeDateAndTime(DateFactory.new(day), start.value));
  }

  protected pickEnd(day: Date | null): void {
    const { start, end } = this.form.getRawValue();
    // Null comes from the first press of a range. The end then waits on the start's day with its
    // own time.
    const moved = MinuteRounding.mergeDateAndTime(DateFactory.new(day ?? start).startOf('day'), end);
    this.hasEndDay.set(!!day);
    // With a start at 09:00 and an end at 08:00, picking the 20th twice would end the battle
    // before it starts, so the end becomes 23:59:59.999. After the first press it is left alone,
    // so that the second can still use 08:00.
    this.form.controls.end.setValue(day && !start.isBefore(moved) ? moved.endOf('day') : moved);
  }

  protected save(changeAll?: boolean): void {
    const { start, end } = this.form.getRawValue();
    this.dialog.close({ startDate: start.toDate(), endDate: end.toDate(), changeAll });
  }
}
