import { Component, computed, input } from '@angular/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { DvLabelledBoxComponent } from '#app/kit/dv/inputs/dv-labelled-box.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { type TimeControl, TimepickerComponent, type TimepickerConfig } from './timepicker.component';
import { minutesInterval } from './timepicker.service';

/** A time picker in a labelled box, for the start, the end and the daily hours of a battle. */
@Component({
  selector: 'dv-timepicker',
  imports: [DatePipe, DvLabelledBoxComponent, TimepickerComponent],
  template: `
    <dv-labelled-box
      role="group"
      [attr.aria-label]="label()"
      [label]="label()"
      [note]="showDate() ? (value() | qlvDate: 'dateCustomClient' : null : 'DD/MM/YY') : ''"
      [minWidth]="autoWidth() ? null : 96"
      [greyed]="disabled() && !overrideDisabledStyle()"
    >
      <qlv-timepicker [control]="control()" [disabled]="disabled()" [config]="merged()" />
    </dv-labelled-box>
  `,
})
export class DvTimepickerComponent {
  readonly label = input<string>();
  readonly control = input.required<TimeControl>();
  readonly disabled = input(false);
  /** Shows the day of the time under the label. */
  readonly showDate = input(false);
  /** Makes the box as narrow as its label allows. */
  readonly autoWidth = input(false);
  /** Keeps the box from turning grey while it is disabled. */
  readonly overrideDisabledStyle = input(false);
  readonly config = input<TimepickerConfig>();

  protected readonly value = rawValueOf(this.control);
  protected readonly merged = computed(() => ({ minutesInterval, ...this.config() }));
}
