import { DOCUMENT, inject, isDevMode, Service } from '@angular/core';

/** Whether the browser's own context menu is useful here: in fields, tables and links. */
const hasMenu = (target: EventTarget): boolean =>
  target instanceof HTMLInputElement ||
  target instanceof HTMLTextAreaElement ||
  target instanceof HTMLTableElement ||
  (target instanceof HTMLAnchorElement && Boolean(target.href));

@Service()
export class BrowserSecurityService {
  private readonly document = inject(DOCUMENT);

  /** Prevents the browser's context menu, which a long press in a game would open. */
  disableRightClickInProduction(): void {
    if (isDevMode()) return;
    this.document.addEventListener('contextmenu', (event) => {
      if (!event.composedPath().some(hasMenu)) event.preventDefault();
    });
  }
}
