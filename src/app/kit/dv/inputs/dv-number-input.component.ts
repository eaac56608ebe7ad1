/*
 * Joins a number field and two step buttons into one form control. Typing goes through `typed`,
 * which holds the number within the bounds, and the buttons pass their sum straight on; both end
 * in `report`, which stores the number and tells the form. Text that is no number is not reported,
 * and leaving the field puts the last stored number back.
 */
import { Component, forwardRef, input, signal } from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvLabelledBoxComponent } from './dv-labelled-box.component';

/** One number of a form, typed or stepped. Only its own `disabled` locks it, not that of its control. */
@Component({
  selector: 'dv-number-input',
  imports: [DvIconComponent, DvLabelledBoxComponent],
  template: `
    <dv-labelled-box [label]="label()" [minWidth]="minWidth()" [greyed]="disabled() && !overrideDisabledStyle()">
      <input
        type="number"
        inputmode="decimal"
        [value]="value()"
        [attr.min]="min()"
        [attr.max]="max()"
        [step]="step()"
        [disabled]="disabled()"
        [attr.aria-label]="label()"
        (input)="typed(field)"
        (blur)="field.valueAsNumber = value()"
        #field
      />
      @if (!disabled()) {
        <!-- These two are for the pointer only: the keyboard steps with the arrow keys of the field. -->
        <span class="steps" aria-hidden="true">
          <button type="button" tabindex="-1" [disabled]="isAtMax()" (click)="report(value() + step())">
            <dv-icon fontIcon="keyboard_arrow_up" />
          </button>
          <button type="button" tabindex="-1" [disabled]="isAtMin()" (click)="report(value() - step())">
            <dv-icon fontIcon="keyboard_arrow_down" />
          </button>
        </span>
      }
    </dv-labelled-box>
  `,
  styles: `
    input {
      inline-size: 3.5em;
      min-block-size: var(--touch);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: center;
      appearance: textfield;
    }
    input::-webkit-inner-spin-button {
      appearance: none;
    }
    .steps {
      display: grid;
    }
    button {
      display: grid;
      place-content: center;
      inline-size: var(--touch);
      block-size: 31px;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      cursor: pointer;
    }
    button:disabled {
      opacity: 0.5;
      cursor: not-allowed;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DvNumberInputComponent), multi: true }],
})
export class DvNumberInputComponent implements ControlValueAccessor {
  /** The lowest and the highest number; null sets no bound. */
  readonly min = input<number | null>(0);
  /**
   * With null the attribute is left out of the field, and the checks below use Infinity in its
   * place.
   */
  readonly max = input<number | null>(null);
  readonly step = input(1);
  readonly disabled = input(false);
  readonly label = input('');
  /** Keeps the look of an enabled field while it is disabled. */
  readonly overrideDisabledStyle = input(false);
  /** Least width of the label, in pixels. */
  readonly minWidth = input<number | null>(null);

  /**
   * The last number accepted from the user or the form. It starts at 0 whatever `min` says.
   */
  protected readonly value = signal(0);
  private changed?: (value: number) => void;
  private touched?: () => void;

  /** A value that is no number leaves the last one on show. */
  writeValue(value: unknown): void {
    // Numbers from the form are not held within the bounds: with a `max` of 100, a 150 is shown as
    // 150.
    if (typeof value === 'number' && !Number.isNaN(value)) this.value.set(value);
  }

  registerOnChange(changed: (value: number) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  /**
   * Compares with >= because `writeValue` can bring a number beyond the bound: 150 with a `max` of
   * 100 also turns the upper button off.
   */
  protected isAtMax(): boolean {
    return this.value() >= (this.max() ?? Infinity);
  }

  protected isAtMin(): boolean {
    return this.value() <= (this.min() ?? -Infinity);
  }

  protected typed(field: HTMLInputElement): void {
    const typed = Number.parseFloat(field.value);
    // An emptied field gives NaN. Returning here lets the user clear it and type on, while the
    // form keeps the previous number.
    if (Number.isNaN(typed)) return;
    // With bounds 0 and 100, a typed 250 becomes 100 and a -5 becomes 0. Should `min` exceed
    // `max`, `min` wins, as it is applied last.
    const value = Math.max(this.min() ?? -Infinity, Math.min(this.max() ?? Infinity, typed));
    // The binding alone would not correct the text: if 100 is stored and 1000 is typed, the result
    // is 100 again, the signal doesn't change and "1000" would stay on show.
    if (value !== typed) field.value = String(value);
    this.report(value);
  }

  /**
   * The one way by which the user's changes reach the form. Outside a form both callbacks are
   * unset and the number is only stored. The control becomes touched with the first change;
   * leaving the field unchanged doesn't mark it.
   */
  protected report(value: number): void {
    this.value.set(value);
    this.changed?.(value);
    this.touched?.();
  }
}
