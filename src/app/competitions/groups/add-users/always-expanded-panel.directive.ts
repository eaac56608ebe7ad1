import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** On the header of an expansion panel: clicks neither open nor close it. */
// eslint-disable-next-line @angular-eslint/directive-selector -- the attribute reads as an option of the panel
@Directive({ selector: '[alwaysExpandedPanel]' })
export class AlwaysExpandedPanelDirective {
  constructor() {
    const header = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const swallow = (event: Event) => {
      event.stopPropagation();
      event.preventDefault();
    };
    header.addEventListener('click', swallow, true);
    inject(DestroyRef).onDestroy(() => header.removeEventListener('click', swallow, true));
  }
}
