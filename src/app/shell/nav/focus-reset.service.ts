import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { PageTitle } from './page-title';

/** Milliseconds that a new page has to put the focus into a field of its own. */
const SETTLE_MS = 100;

const TOOLBARS = 'qlv-manage-toolbar, qlv-toolbar-student';
/** The place for pages: few of them mark a `<main>` of their own, so the layouts give theirs the role. */
const PAGE = 'main, [role="main"]';
/** Whoever types goes on typing, and an open dialog keeps the focus. */
const KEEPS_FOCUS = 'input, textarea, select, [contenteditable="true"], [role="dialog"], [role="alertdialog"]';

/**
 * Starts every new page with the keyboard focus on its main region, which then bears the page's title: a screen reader
 * says which page has opened, and Tab leads to its first control.
 */
@Service()
export class FocusResetService {
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(PageTitle);

  init(): void {
    let path = pathOf(this.router.url);
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      const previous = path;
      path = pathOf(this.router.url);
      // Another tab or step of the same page leaves the focus where it is.
      if (path !== previous) this.resetFocus();
    });
  }

  resetFocus(): void {
    const focusedBefore = this.document.activeElement;
    setTimeout(() => {
      const { activeElement } = this.document;
      if (activeElement?.closest(KEEPS_FOCUS)) return;
      // Whoever has moved the focus in the new page already would lose the next key.
      if (activeElement !== focusedBefore && activeElement?.closest(`${PAGE}, ${TOOLBARS}`)) return;
      const page = this.document.querySelector<HTMLElement>(PAGE);
      if (!page) return;
      if (!this.router.url.includes('#')) this.document.documentElement.scrollTop = 0;
      page.tabIndex = -1;
      if (this.title.page()) page.setAttribute('aria-label', this.title.page());
      page.focus({ preventScroll: true });
      const leave = () => {
        page.removeAttribute('tabindex');
        page.removeAttribute('aria-label');
      };
      page.addEventListener('blur', leave, { once: true });
    }, SETTLE_MS);
  }
}

const pathOf = (url: string): string => url.split(/[?#]/)[0];
