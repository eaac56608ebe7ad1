import { Directive } from '@angular/core';
import { NG_VALIDATORS, type Validator } from '@angular/forms';
import { swearWordValidator } from './profanity-filter';

/** Refuses swear words in a form field. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector -- reads like the validators of the framework
  selector: '[swearWord]',
  providers: [{ provide: NG_VALIDATORS, useExisting: SwearWordDirective, multi: true }],
})
export class SwearWordDirective implements Validator {
  readonly validate = swearWordValidator;
}
