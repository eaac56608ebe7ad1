import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

/** A new page has this long to put the focus into a field of its own. */
const SETTLE_MS = 100;

const TOOLBARS = 'qlv-manage-toolbar, qlv-toolbar-student';
/** Few pages mark a `<main>` of their own; the layouts give the role to their place for pages. */
const PAGE = 'main, [role="main"]';
/** Typing goes on, and an open dialog lets nobody out. */
const KEEPS_FOCUS = 'input, textarea, select, [contenteditable="true"], [role="dialog"], [role="alertdialog"]';

/** Starts every new page with the keyboard focus on its toolbar. */
@Service()
export class FocusResetService {
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);

  init(): void {
    let path = pathOf(this.router.url);
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      const previous = path;
      path = pathOf(this.router.url);
      // A tab or a step of the same page keeps the focus where the user is.
      if (path !== previous) this.resetFocus();
    });
  }

  resetFocus(): void {
    const focusedBefore = this.document.activeElement;
    setTimeout(() => {
      const { activeElement } = this.document;
      if (activeElement?.closest(KEEPS_FOCUS)) return;
      // Whoever has gone on in the new page already would lose the next key.
      if (activeElement !== focusedBefore && activeElement?.closest(`${PAGE}, ${TOOLBARS}`)) return;
      const toolbar = this.document.querySelector<HTMLElement>(TOOLBARS);
      if (!toolbar) return;
      toolbar.setAttribute('tabindex', '-1');
      toolbar.focus({ preventScroll: this.router.url.includes('#') });
      toolbar.removeAttribute('tabindex');
    }, SETTLE_MS);
  }
}

const pathOf = (url: string): string => url.split(/[?#]/)[0];
