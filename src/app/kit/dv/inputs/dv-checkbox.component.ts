/*
 * Wraps a Material checkbox so that it works either bound through `checked` or as a control of an
 * Angular form. Both ways share the one `checked` model: the form writes it through `writeValue`,
 * the user through `toggle`, which then also reports back to the form and to the host. There are
 * two separate locks, one from the host and one from the form, and either is enough to disable the
 * box.
 */
import { Component, forwardRef, input, model, output, signal } from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** A checkbox whose label can have a bold part, a second line and marks. */
@Component({
  selector: 'dv-checkbox',
  imports: [DvIconComponent, MatCheckbox],
  template: `
    <mat-checkbox
      [class.checkbox-indeterminate]="indeterminate()"
      [checked]="checked()"
      [disabled]="disabled() || formDisabled()"
      [indeterminate]="indeterminate()"
      (change)="toggle($event.checked)"
    >
      <span class="row">
        @if (prefix()) {
          <dv-icon class="prefix" fontIcon="star" [isSolid]="true" />
        }
        <span class="column">
          <span class="labels" [class.tight]="!label()">
            @if (boldLabel()) {
              <strong>{{ boldLabel() }}</strong>
            }
            @if (label()) {
              <span>{{ label() }}</span>
            }
          </span>
          @if (subText()) {
            <span class="sub">{{ subText() }}</span>
          }
        </span>
        <ng-content />
        @if (suffix()) {
          <dv-icon class="suffix" fontIcon="edit" />
        }
      </span>
    </mat-checkbox>
  `,
  styles: `
    .row {
      display: flex;
      align-items: center;
      font-size: 0.875rem;
    }
    .column {
      display: flex;
      flex-direction: column;
      line-height: 1.25;
    }
    .labels {
      display: flex;
      gap: 0.3em;
      line-height: 2.5;
    }
    .tight {
      line-height: 1.25;
    }
    strong {
      font-weight: 600;
    }
    .prefix {
      margin-inline-end: 6px;
    }
    .suffix {
      margin-inline-start: 6px;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DvCheckboxComponent), multi: true }],
})
export class DvCheckboxComponent implements ControlValueAccessor {
  readonly boldLabel = input('');
  readonly label = input('');
  readonly checked = model(false);
  readonly disabled = input(false);
  /**
   * Belongs to the host: a click changes `checked` but never this, so the host has to clear it.
   */
  readonly indeterminate = input(false);
  /** Shows a star before the label, and a pencil after it. */
  readonly prefix = input(false);
  readonly suffix = input(false);
  readonly subText = input<string>();

  // The native event of the inner box stays inside, so the two can't be mixed up.
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<boolean>();

  /**
   * The form's lock has its own signal because a component can't write to its own `disabled`
   * input.
   */
  protected readonly formDisabled = signal(false);
  /**
   * Does nothing until a form registers its callback, so `toggle` can call it without a check when
   * the box stands outside a form.
   */
  private changed: (value: boolean) => void = () => undefined;
  private touched: () => void = () => undefined;

  /**
   * Carries a value from the form to the box. It neither calls `changed` nor emits `change`, but
   * setting the model still notifies a host that is bound to `checked`.
   */
  writeValue(checked: boolean): void {
    this.checked.set(checked);
  }
  registerOnChange(changed: (value: boolean) => void): void {
    this.changed = changed;
  }
  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }
  setDisabledState(disabled: boolean): void {
    this.formDisabled.set(disabled);
  }

  /**
   * Stores the value first, so that whoever is told next already reads the new state from
   * `checked`. The control counts as touched from the first click, not from leaving the box.
   */
  protected toggle(checked: boolean): void {
    this.checked.set(checked);
    this.changed(checked);
    this.touched();
    this.change.emit(checked);
  }
}
