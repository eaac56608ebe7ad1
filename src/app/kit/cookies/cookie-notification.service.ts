import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** Remembers whether the next cookie badge should widen by itself: once after each sign-in. */
@Service()
export class CookieNotificationService {
  private readonly store = inject(AppStore);
  autoToggleEnabled = !!this.store.isLoggedIn;

  constructor() {
    this.store.isLoggedIn$.subscribe((loggedIn) => (this.autoToggleEnabled = !!loggedIn));
  }

  setExpanded(): void {
    this.autoToggleEnabled = false;
  }
}
