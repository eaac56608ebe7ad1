import { Directive, input } from '@angular/core';
import { type AbstractControl, NG_VALIDATORS, type ValidationErrors, type Validator } from '@angular/forms';

/** Marks a text that is too long instead of cutting it, so that nobody loses the end of a pasted address unnoticed. */
@Directive({
  selector: '[qlvLengthLimit]',
  providers: [{ provide: NG_VALIDATORS, useExisting: LengthLimitDirective, multi: true }],
})
export class LengthLimitDirective implements Validator {
  /** The most characters that the text may have. */
  readonly qlvLengthLimit = input.required<number>();

  validate({ value }: AbstractControl): ValidationErrors | null {
    return String(value ?? '').length > this.qlvLengthLimit() ? { maxLengthExceeded: true } : null;
  }
}
