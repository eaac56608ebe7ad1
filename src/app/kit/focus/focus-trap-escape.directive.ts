import { Directive, ElementRef, inject, input } from '@angular/core';

const focusable = 'a[href], button:not([disabled]), [tabindex]:not([tabindex="-1"]):not([disabled])';

/** Lets keyboard users leave a panel that traps the focus: Tab on its last element, Shift and Tab on its first. */
@Directive({ selector: '[qlvFocusTrapEscape]', host: { '(keydown)': 'leave($event)' } })
export class FocusTrapEscapeDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The element that gets the focus when the panel is left. */
  readonly escapeTo = input<HTMLElement | ElementRef<HTMLElement> | null>();
  /** Called when the panel is left; usually closes the menu. */
  readonly onEscape = input<(() => void) | null>();

  protected leave(event: KeyboardEvent): void {
    if (event.key !== 'Tab') return;
    const stops = [...this.host.querySelectorAll<HTMLElement>(focusable)].filter(
      (element) => element.getClientRects().length > 0,
    );
    if (!stops.length) return;
    event.stopPropagation();
    // Shift and Tab lead out from the panel itself, too, since it comes before its first element.
    const edges = event.shiftKey ? [this.host, stops[0]] : [stops.at(-1)];
    if (!edges.includes(event.target as HTMLElement)) return;
    event.preventDefault();
    this.onEscape()?.();
    const target = this.escapeTo();
    (target && 'nativeElement' in target ? target.nativeElement : target)?.focus();
  }
}
