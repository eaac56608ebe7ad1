import { Component, computed, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { rawValueOf } from '#app/kit/state/raw-value-of';

export type TimeControl = FormControl<Dayjs | null> | FormControl<Dayjs>;

export interface TimepickerConfig {
  minutesInterval?: number;
  /** The earliest time; the latest is always the end of the value's day. */
  minTime?: Dayjs;
}

const upTo = (count: number, step = 1) => Array.from({ length: Math.ceil(count / step) }, (_, index) => index * step);

/** A time of day on the 24-hour clock. Each of its two fields changes only itself, so the value keeps its day. */
@Component({
  selector: 'qlv-timepicker',
  imports: [TranslatePipe],
  template: `
    @for (field of fields(); track field.unit) {
      <select
        [attr.aria-label]="field.label | translate"
        [disabled]="disabled() || control().disabled"
        (change)="pick(field.unit, +select.value)"
        #select
      >
        @for (option of field.options; track option.value) {
          <option [value]="option.value" [selected]="option.isChosen" [disabled]="option.isEarly">
            {{ option.text }}
          </option>
        }
      </select>
      @if ($first) {
        <span aria-hidden="true">:</span>
      }
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      direction: ltr;
    }
    select {
      min-inline-size: var(--touch);
      min-block-size: var(--touch);
      padding-inline: var(--space-1);
      border: 0;
      border-radius: var(--radius-sm);
      background: var(--surface);
      color: inherit;
      font: inherit;
      text-align: center;
    }
    select:disabled {
      opacity: 1;
      appearance: none;
    }
  `,
})
export class TimepickerComponent {
  readonly control = input.required<TimeControl>();
  readonly disabled = input(false);
  readonly config = input<TimepickerConfig>({});

  private readonly value = rawValueOf(this.control);
  /** Told anew even if it is the same: the control may have been locked meanwhile. */
  private readonly time = computed(() => this.value() ?? DateFactory.new().startOf('day'), { equal: () => false });

  protected readonly fields = computed(() => {
    const time = this.time();
    const { minutesInterval, minTime } = this.config();
    // The time may lie between two steps: a battle can start at the present minute, and a day ends at 23:59.
    const minutes = new Set([...upTo(60, minutesInterval), time.minute(), ...(time.hour() === 23 ? [59] : [])]);
    const field = (unit: 'hour' | 'minute', label: string, values: number[]) => ({
      unit,
      label,
      options: values.map((value) => ({
        value,
        text: String(value).padStart(2, '0'),
        isChosen: value === time.get(unit),
        isEarly: !!minTime && time.set(unit, value).isBefore(minTime, unit),
      })),
    });
    return [
      field('hour', 'datepicker.hour', upTo(24)),
      field(
        'minute',
        'datepicker.minute',
        [...minutes].sort((one, other) => one - other),
      ),
    ];
  });

  protected pick(unit: 'hour' | 'minute', value: number): void {
    const time = this.time().set(unit, value).startOf('minute');
    const { minTime } = this.config();
    this.control().setValue(minTime?.isAfter(time) ? minTime : time);
  }
}
