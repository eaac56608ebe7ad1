import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** Time in which a screen reader takes note of a new live region. */
const NOTED_MS = 100;

/**
 * Makes a screen reader say a text as soon as it appears. A live region tells only what changes in it, and not the text
 * that it comes with; so the text follows a moment later.
 */
@Directive({ selector: '[qlvTold]', host: { 'aria-live': 'assertive', 'aria-atomic': 'true' } })
export class ToldDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const text = [...element.childNodes];
      element.replaceChildren();
      setTimeout(() => element.append(...text), NOTED_MS);
    });
  }
}
