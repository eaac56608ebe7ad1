import { afterRenderEffect, ElementRef, inject, type Signal } from '@angular/core';

/**
 * For a component that shows one view after another: what was pressed goes away with its view, and the keyboard goes on
 * in the next one.
 * @param view changes with what is shown
 */
export function keepFocus(view: Signal<unknown>): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let isFirst = true;
  afterRenderEffect(() => {
    view();
    if (!isFirst && document.activeElement === document.body) {
      host.querySelector<HTMLElement>('button:enabled, input:enabled')?.focus({ preventScroll: true });
    }
    isFirst = false;
  });
}
