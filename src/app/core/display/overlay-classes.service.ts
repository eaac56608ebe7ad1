import { DOCUMENT, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';

const containerClass = 'cdk-overlay-container';

/**
 * Sets the classes (theme, typeface, text size) of the element that holds dialogs, menus and messages. That element
 * comes with the first of them; asking the overlay library for it would bring its code into the first load.
 */
@Service()
export class OverlayClassesService {
  private readonly store = inject(AppStore);
  private readonly body = inject(DOCUMENT).body;
  private classes: readonly string[] = [];
  private label = '';

  constructor() {
    inject(TranslateService)
      .stream('COMMON.menusAndMessages')
      .subscribe((label: string) => {
        this.label = label;
        this.apply();
      });
    new MutationObserver((_, observer) => {
      if (this.apply()) observer.disconnect();
    }).observe(this.body, { childList: true });
  }

  /**
   * Puts one class in the place of all whose name contains the fragment.
   * @param newClass none when the setting is off
   */
  swap(fragment: string, newClass?: string): void {
    const highContrast = 'a11y-theme';
    const others = this.classes.filter((name) => !name.includes(fragment) && name !== highContrast);
    // Staff see high contrast on game pages only, where it comes from their theme.
    const hasContrast = this.store.a11yTheme && this.store.isStudent;
    this.classes = [...others, newClass ?? '', hasContrast ? highContrast : ''].filter(Boolean);
    this.apply();
  }

  private apply(): boolean {
    const container = this.body.querySelector(`:scope > .${containerClass}`);
    if (!container) return false;
    container.className = [containerClass, ...this.classes].join(' ');
    // Menus lie outside the page, and so outside its landmarks.
    container.setAttribute('role', 'region');
    container.setAttribute('aria-label', this.label);
    return true;
  }
}
