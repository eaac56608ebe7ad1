import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';

/** Makes a layout's place for pages the main region, unless the page in it marks a `<main>` of its own. */
@Directive({ selector: '[qlvMainRegion]' })
export class MainRegionDirective {
  constructor() {
    const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const own = place.getElementsByTagName('main');
    afterEveryRender({
      write: () => {
        if (own.length) place.removeAttribute('role');
        else if (!place.hasAttribute('role')) place.setAttribute('role', 'main');
      },
    });
  }
}
