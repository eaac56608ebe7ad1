/*
 * Draws an on/off switch from a plain button and keeps its state in the `checked` model, which a
 * host binding and a form can both set. A click inverts the state and then tells the form and the
 * host.
 */
import { Component, computed, forwardRef, input, model, output, signal } from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

@Component({
  selector: 'dv-slide-toggle',
  template: `
    <button
      type="button"
      role="switch"
      [class.checked]="checked()"
      [disabled]="off()"
      [attr.aria-checked]="checked()"
      [attr.aria-label]="ariaLabel()"
      (click)="toggle()"
    >
      <span class="track"></span>
      <span class="glow"></span>
      <span class="thumb"></span>
    </button>
  `,
  styleUrl: './dv-slide-toggle.component.scss',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DvSlideToggleComponent), multi: true }],
})
export class DvSlideToggleComponent implements ControlValueAccessor {
  readonly checked = model(false);
  readonly disabled = input(false);
  readonly ariaLabel = input<string>();

  // eslint-disable-next-line @angular-eslint/no-output-native -- the name that its hosts listen to
  readonly change = output<{ checked: boolean }>();

  private readonly formDisabled = signal(false);
  /**
   * Either lock is enough. The disabled button then fires no clicks, so `toggle` needs no check of
   * its own.
   */
  protected readonly off = computed(() => this.disabled() || this.formDisabled());
  private changed: (value: boolean) => void = () => undefined;
  private touched: () => void = () => undefined;

  /**
   * Forces any value to a boolean, so the null that a form's reset sends turns the switch off.
   */
  writeValue(checked: unknown): void {
    this.checked.set(!!checked);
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
   * The new state is worked out once and passed to all listeners, so a listener that sets
   * `checked` again can't alter what the later ones receive.
   */
  protected toggle(): void {
    const checked = !this.checked();
    this.checked.set(checked);
    this.changed(checked);
    this.touched();
    this.change.emit({ checked });
  }
}
