import { FocusMonitor } from '@angular/cdk/a11y';
import { Directive, ElementRef, inject } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';

/**
 * Says why something can't be used, or what it means: under the pointer, with the keyboard's focus, on a tap and to
 * screen readers. A `matTooltip` alone hides from fingers that don't hold on, and is for names that stand there anyway.
 *
 * A disabled button hears of no press, so it needs `disabledInteractive`. As long as it is disabled, the press brings the
 * reason and nothing else, whether it comes from a finger, from a key or from a form that is sent.
 */
@Directive({
  selector: '[qlvReason]',
  hostDirectives: [
    { directive: MatTooltip, inputs: ['matTooltip: qlvReason', 'matTooltipPosition', 'matTooltipClass'] },
  ],
})
export class ReasonDirective {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const tooltip = inject(MatTooltip);
    // A finger that holds on scrolls the page, as it does elsewhere.
    tooltip.touchGestures = 'off';
    // Some controls have their button inside, which then has the focus.
    inject(FocusMonitor).monitor(host, true);
    let isTapped = false;
    const explain = (event: MouseEvent) => {
      isTapped = (event as PointerEvent).pointerType === 'touch';
      tooltip.show();
      if (host.getAttribute('aria-disabled') !== 'true') return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    // On a laptop with a touch screen, the pointer is back at its old place after a tap: the reason would go at once.
    const stay = (event: Event) => {
      if (isTapped) event.stopImmediatePropagation();
      isTapped = false;
    };
    host.addEventListener('click', explain, { capture: true });
    host.addEventListener('mouseleave', stay);
  }
}
