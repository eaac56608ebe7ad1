import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * Lets the keyboard scroll an area whose content is higher or wider than it, also where nothing in it takes the focus.
 */
@Directive({ selector: '[qlvScrollArea]' })
export class ScrollAreaDirective {
  constructor() {
    const area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterEveryRender({
      read: () => {
        const scrolls = area.scrollHeight > area.clientHeight + 1 || area.scrollWidth > area.clientWidth + 1;
        if (scrolls !== area.hasAttribute('tabindex')) area.toggleAttribute('tabindex', scrolls);
        if (scrolls) area.tabIndex = 0;
      },
    });
  }
}
