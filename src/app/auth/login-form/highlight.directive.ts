import { Directive, input, signal } from '@angular/core';

/** Gives its element a style class while the pointer is over it. */
@Directive({
  selector: '[qlvHighlight]',
  host: {
    '[class]': 'isOver() ? qlvHighlightClass() : ""',
    '(mouseenter)': 'isOver.set(true)',
    '(mouseleave)': 'isOver.set(false)',
  },
})
export class HighlightDirective {
  readonly qlvHighlightClass = input('bg-05');
  protected readonly isOver = signal(false);
}
