import { afterNextRender, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';
import { whenUncovered } from './when-uncovered';

/** Gives its element the focus as soon as it is shown; the text of a field is selected. */
@Directive({ selector: '[qlvAutofocus]' })
export class AutofocusDirective {
  readonly qlvAutofocus = input(true, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const takeFocus = () => {
      if (!this.qlvAutofocus()) return;
      element.focus?.();
      element.select?.();
    };
    afterNextRender(() => setTimeout(() => whenUncovered(element, takeFocus)));
  }
}
