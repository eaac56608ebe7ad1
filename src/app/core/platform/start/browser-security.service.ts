import { DOCUMENT, inject, isDevMode, Service } from '@angular/core';

/** Where the browser's own menu is of use: fields, tables and links. */
const hasMenu = (target: EventTarget): boolean =>
  target instanceof HTMLInputElement ||
  target instanceof HTMLTextAreaElement ||
  target instanceof HTMLTableElement ||
  (target instanceof HTMLAnchorElement && Boolean(target.href));

@Service()
export class BrowserSecurityService {
  private readonly document = inject(DOCUMENT);

  /** A long press in a game shall not open the browser's menu. */
  disableRightClickInProduction(): void {
    if (isDevMode()) return;
    this.document.addEventListener('contextmenu', (event) => {
      if (!event.composedPath().some(hasMenu)) event.preventDefault();
    });
  }
}
