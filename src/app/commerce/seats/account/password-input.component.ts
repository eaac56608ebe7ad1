/*
 * Provides a form control made of two boxes, a password and its repetition, which the form around
 * it sees as one text. The boxes live in an inner form group; each change there first settles the
 * mismatch error and then hands the outer control either the password or an empty text. The outer
 * control in turn calls `validate`, which reads the boxes directly rather than the value handed
 * on, so it can tell a weak password from one that was repeated wrongly.
 */
import { Component, forwardRef, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  type AbstractControl,
  type ControlValueAccessor,
  FormControl,
  FormGroup,
  NG_VALIDATORS,
  NG_VALUE_ACCESSOR,
  ReactiveFormsModule,
  type ValidationErrors,
  type Validator,
  Validators,
} from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

const PASSWORD_MIN_LENGTH = 8;
const PASSWORD_MAX_LENGTH = 100;

/**
 * Only the listed characters count as special, so `Abcdef1-` has none. Letters count from A to Z
 * only, without accents.
 */
const kinds = { uppercase: /[A-Z]/, lowercase: /[a-z]/, number: /\d/, special: /[!@#$%^&*(),.?":{}|<>]/ };
const requirements = ['minLength', 'uppercase', 'lowercase', 'number', 'special'] as const;

/**
 * `minLength` has no pattern in `kinds` and must be handled first. For `Abcde1!` it gives 7 >= 8,
 * so false, while the four patterns all match.
 */
const meets = (password: string, requirement: (typeof requirements)[number]): boolean =>
  requirement === 'minLength' ? password.length >= PASSWORD_MIN_LENGTH : kinds[requirement].test(password);

/**
 * An empty text passes here because `Validators.required` already reports it. `abcdefg1` is long
 * enough but lacks a capital and a special character, so it gets the `strength` error.
 */
const strength = ({ value }: AbstractControl<string>): ValidationErrors | null =>
  !value || requirements.every((requirement) => meets(value, requirement)) ? null : { strength: true };

/**
 * Asks for a new password twice. Its value is the password once that is good and both agree, until then an empty text.
 */
@Component({
  selector: 'qlv-password-input',
  imports: [DvIconComponent, MatIconButton, MatInputModule, ReactiveFormsModule, TranslatePipe],
  templateUrl: './password-input.component.html',
  styles: `
    ul {
      display: grid;
      gap: var(--space-1);
      margin: 0;
      padding: 0;
      font-size: var(--text-sm);
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      color: var(--text-dim);
    }
    .met {
      color: var(--success);
    }
  `,
  host: { class: 'stack' },
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => PasswordInputComponent), multi: true },
    { provide: NG_VALIDATORS, useExisting: forwardRef(() => PasswordInputComponent), multi: true },
  ],
})
export class PasswordInputComponent implements ControlValueAccessor, Validator {
  protected readonly requirements = requirements;
  protected readonly meets = meets;
  protected readonly maxLength = PASSWORD_MAX_LENGTH;
  protected readonly shown = { password: signal(false), confirmation: signal(false) };
  protected readonly boxes = [
    { name: 'password', label: 'password' },
    { name: 'confirmation', label: 'confirmPassword' },
  ] as const;

  /**
   * The confirmation has no validators of its own, since its correctness depends on the other box.
   * Its error is set by hand in the constructor.
   */
  protected readonly pair = new FormGroup({
    password: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.maxLength(PASSWORD_MAX_LENGTH), strength],
    }),
    confirmation: new FormControl('', { nonNullable: true }),
  });

  /**
   * Does nothing until the form registers its own function, so a change before that is harmless.
   */
  private changed: (password: string) => void = () => undefined;
  protected touched: () => void = () => undefined;

  constructor() {
    // Listens to the whole group because a change in either box can make or break the match. The
    // group emits after the changed control has been validated, so `password.valid` is up to date
    // here.
    this.pair.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => {
      const { password, confirmation } = this.pair.controls;
      // An empty confirmation isn't shown as a mismatch, so nobody is told off before reaching the
      // second box. The password is still held back, as the two texts differ.
      const differs = !!confirmation.value && confirmation.value !== password.value;
      confirmation.setErrors(differs ? { mismatch: true } : null, { emitEvent: false });
      // Called even when the text stays empty, because each call makes the outer control validate
      // again. Its error can thus change from `password` to `passwordMismatch` while its value
      // remains empty.
      this.changed(password.valid && confirmation.value === password.value ? password.value : '');
    });
  }

  /** Ignores the value of the form around it: both fields start empty, since no password is ever shown again. */
  writeValue(): void {}
  registerOnChange(changed: (password: string) => void): void {
    this.changed = changed;
  }
  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }
  /**
   * Without `emitEvent: false` the switch would run the subscription in the constructor and hand a
   * value to the outer form as if somebody had typed.
   */
  setDisabledState(disabled: boolean): void {
    if (disabled) this.pair.disable({ emitEvent: false });
    else this.pair.enable({ emitEvent: false });
  }

  /**
   * With both boxes empty the texts agree, but the password is invalid as a required field, so
   * that is tested first. `Abcdef1!` with an empty confirmation gives `passwordMismatch`, although
   * the box itself shows no error yet.
   */
  validate(): ValidationErrors | null {
    const { password, confirmation } = this.pair.controls;
    if (password.invalid) return { password: true };
    return confirmation.value === password.value ? null : { passwordMismatch: true };
  }
}
