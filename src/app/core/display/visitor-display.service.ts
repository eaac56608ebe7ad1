import { inject, Service } from '@angular/core';
import { filter } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { inTab } from '#app/core/storage/in-tab';
import { A11yService } from './a11y.service';

const chosenKey = 'high-visibility';

/**
 * Keeps a visitor's choice of display through reloads of the tab, until somebody signs in. The copy on the device won't
 * do: on a shared device it holds the settings of whoever came last.
 */
@Service()
export class VisitorDisplayService {
  private readonly a11y = inject(A11yService);
  private readonly store = inject(AppStore);

  /** Switches all visual aids on or off. */
  choose(isHighVisibility: boolean): void {
    inTab((storage) => storage.setItem(chosenKey, String(isHighVisibility)));
    this.a11y.colourBlindToggle(isHighVisibility);
    this.a11y.lexieFontToggle(isHighVisibility);
    this.a11y.hugeFontToggle(isHighVisibility);
    this.a11y.declutterToggle(isHighVisibility);
    this.a11y.setRemSize();
  }

  restore(): void {
    if (inTab((storage) => storage.getItem(chosenKey)) === 'true') this.choose(true);
    this.store.isLoggedIn$.pipe(filter(Boolean)).subscribe(() => inTab((storage) => storage.removeItem(chosenKey)));
  }
}
