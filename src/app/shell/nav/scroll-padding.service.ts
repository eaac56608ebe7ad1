import { DOCUMENT, inject, Service, type DestroyRef } from '@angular/core';

interface ScrollPadding {
  /** Pixels; a side that is not given keeps its padding. */
  top?: number;
  bottom?: number;
}

/**
 * Keeps what is scrolled into view clear of a screen's fixed bars. A screen's padding goes away with it, and what was
 * there before comes back.
 */
@Service()
export class ScrollPaddingService {
  private readonly page = inject(DOCUMENT).documentElement.style;
  private readonly paddingStack: { top: string; bottom: string }[] = [];

  setup({ top, bottom }: ScrollPadding, destroyRef: DestroyRef): void {
    this.paddingStack.push({ top: this.page.scrollPaddingTop, bottom: this.page.scrollPaddingBottom });
    if (top !== undefined) this.page.scrollPaddingTop = `${top}px`;
    if (bottom !== undefined) this.page.scrollPaddingBottom = `${bottom}px`;
    destroyRef.onDestroy(() => {
      const previous = this.paddingStack.pop();
      if (!previous) return;
      this.page.scrollPaddingTop = previous.top;
      this.page.scrollPaddingBottom = previous.bottom;
    });
  }
}
