import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** Gives its element the focus as soon as it is shown; the text of a field is selected. */
@Directive({ selector: '[qlvAutofocus]' })
export class AutofocusDirective {
  constructor() {
    const element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    afterNextRender(() =>
      setTimeout(() => {
        element.focus?.();
        element.select?.();
      }),
    );
  }
}
