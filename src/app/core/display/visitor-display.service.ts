import { inject, Service } from '@angular/core';
import { filter } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { A11yService } from './a11y.service';

const chosenKey = 'display-chosen';

/**
 * A visitor's choice of display outlasts a reload of the tab, until somebody signs in. The device's copy alone won't
 * do: on a shared device it holds the settings of whoever came last.
 */
@Service()
export class VisitorDisplayService {
  private readonly a11y = inject(A11yService);
  private readonly store = inject(AppStore);

  keep(): void {
    inTab((storage) => storage.setItem(chosenKey, '1'));
  }

  async restore(): Promise<void> {
    this.store.isLoggedIn$.pipe(filter(Boolean)).subscribe(() => inTab((storage) => storage.removeItem(chosenKey)));
    if (inTab((storage) => storage.getItem(chosenKey))) await this.a11y.setLocalA11ySettings();
  }
}

/** A browser may refuse the tab's storage; the choice then lasts as long as the page. */
function inTab<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(sessionStorage);
  } catch {
    return undefined;
  }
}
