import { Directive, ElementRef, inject } from '@angular/core';
import { animationFrames, fromEvent, merge, takeUntil, timer } from 'rxjs';

/** Time in which a panel closes above, and what the pressed one shows is loaded and makes room below. */
const SETTLE_MS = 1500;

/** From the next of these on, the page moves as the user wants it to. */
const next = ['wheel', 'pointerdown', 'keydown'];

const scrolls = (area: Element) => ['auto', 'scroll'].includes(getComputedStyle(area).overflowY);

/**
 * Keeps what was pressed at its height in the window, though the page gets shorter above it. Browsers have a way of
 * their own to do so, but it keeps what stands at the top of the window, which may be just what goes away.
 */
export function keepPlace(pressed: Element): void {
  const moved = () => pressed.getBoundingClientRect().top - top;
  const { top } = pressed.getBoundingClientRect();
  const goesOn = merge(
    timer(SETTLE_MS),
    ...next.map((type) => fromEvent(window, type, { capture: true, passive: true })),
  );
  animationFrames()
    .pipe(takeUntil(goesOn))
    .subscribe(() => {
      let area = pressed.isConnected ? pressed.parentElement : null;
      for (; area && Math.abs(moved()) >= 1; area = area.parentElement)
        if (scrolls(area) || area === document.scrollingElement) area.scrollBy({ top: moved(), behavior: 'instant' });
    });
}

/** The heading of a panel that closes others when it opens. Once pressed, it stays at its height in the window. */
@Directive({
  selector: '[qlvKeepsPlace]',
  host: { '(click)': 'keep()', '(keydown.enter)': 'keep()', '(keydown.space)': 'keep()' },
})
export class KeepsPlaceDirective {
  private readonly heading = inject<ElementRef<Element>>(ElementRef).nativeElement;

  protected keep(): void {
    keepPlace(this.heading);
  }
}
