/*
 * Draws a list of options as Material radio buttons and keeps the chosen option's value in
 * `value`. A host can bind that model directly, or a form can drive it through the value accessor
 * methods; a choice by the user updates the model and then the form. The group is locked when
 * either the host or the form disables it, and single options can be disabled besides.
 */
import { Component, forwardRef, input, model, signal } from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';

interface RadioOption<T> {
  /**
   * Also the key by which the template tracks the options, so it must differ between them. Objects
   * are compared by identity: an equal copy doesn't select the button.
   */
  value: T;
  label: string;
  /** Name for screen readers, for a button whose label stands elsewhere. */
  ariaLabel?: string;
  disabled?: boolean;
}

/** One choice among a few, for a form or bound by `value`. */
@Component({
  selector: 'dv-radio-group',
  imports: [MatRadioButton, MatRadioGroup],
  template: `
    <mat-radio-group
      [class]="customSpacing() ?? 'spaced'"
      [style.flex-direction]="direction()"
      [attr.aria-label]="ariaLabel()"
      [value]="value()"
      [disabled]="disabled() || isLocked()"
      (change)="choose($event.value)"
    >
      @for (option of options(); track option.value) {
        <mat-radio-button [value]="option.value" [disabled]="!!option.disabled" [aria-label]="option.ariaLabel ?? ''">{{
          option.label
        }}</mat-radio-button>
      }
    </mat-radio-group>
  `,
  styles: `
    mat-radio-group {
      display: flex;
      flex-wrap: wrap;
    }
    .justify-around {
      justify-content: space-around;
    }
    .spaced {
      column-gap: var(--space-3);
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DvRadioGroupComponent), multi: true }],
})
export class DvRadioGroupComponent<T> implements ControlValueAccessor {
  readonly options = input<readonly RadioOption<T>[]>([]);
  readonly value = model<T>();
  readonly disabled = input(false);
  readonly direction = input<'row' | 'column'>('row');
  /** Classes that take the place of the usual gaps. */
  readonly customSpacing = input<string>();
  readonly ariaLabel = input<string>();

  /**
   * Set by the form alone; the host's `disabled` stays separate, so lifting one lock doesn't lift
   * the other.
   */
  protected readonly isLocked = signal(false);
  private changed?: (value: T) => void;
  private touched?: () => void;

  /**
   * Only shows the form's value. Calling `changed` here would send it straight back to the form.
   */
  writeValue(value: T): void {
    this.value.set(value);
  }

  registerOnChange(changed: (value: T) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.isLocked.set(disabled);
  }

  /**
   * Runs on the user's choice only. The model is set before the form hears of it, so listeners
   * find the new value in place.
   */
  protected choose(value: T): void {
    this.value.set(value);
    this.changed?.(value);
    this.touched?.();
  }
}
