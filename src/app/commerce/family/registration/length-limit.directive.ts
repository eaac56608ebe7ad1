import { Directive, input } from '@angular/core';
import { type AbstractControl, NG_VALIDATORS, type ValidationErrors, type Validator } from '@angular/forms';

/** Lets a longer text be typed, and marks it: the length of a pasted address isn't cut without a word. */
@Directive({
  selector: '[qlvLengthLimit]',
  providers: [{ provide: NG_VALIDATORS, useExisting: LengthLimitDirective, multi: true }],
})
export class LengthLimitDirective implements Validator {
  /** Characters. */
  readonly qlvLengthLimit = input.required<number>();

  validate({ value }: AbstractControl): ValidationErrors | null {
    return String(value ?? '').length > this.qlvLengthLimit() ? { maxLengthExceeded: true } : null;
  }
}
