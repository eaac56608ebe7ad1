import { OverlayContainer } from '@angular/cdk/overlay';
import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** The classes of the element that holds dialogs, menus and messages: theme, type and text size. */
@Service()
export class OverlayClassesService {
  private readonly store = inject(AppStore);
  private readonly container = inject(OverlayContainer);

  /**
   * Puts one class in the place of all whose name contains the fragment.
   * @param newClass none when the setting is off
   */
  swap(fragment: string, newClass?: string): void {
    const { classList } = this.container.getContainerElement();
    classList.remove(...[...classList].filter((name) => name.includes(fragment)));
    if (newClass) classList.add(newClass);
    // Staff see high contrast on game pages only, where it comes from their theme.
    classList.toggle('a11y-theme', this.store.a11yTheme && this.store.isStudent);
  }
}
