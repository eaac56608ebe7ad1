/*
 * Shows the cookie notice to a signed-in student and to nobody else, fixed at the bottom end
 * corner. Where a navigation bar lies below, an extra class lifts it from 1.25rem to 5rem plus the
 * device's safe area.
 */
import { Component, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { DvCookieNotificationComponent } from '#app/kit/cookies/dv-cookie-notification.component';
import { hasNavbarBelow } from './phone-bars';

/** The cookie notice in its corner of the hub's pages, clear of the phone's navigation bar. */
@Component({
  selector: 'qlv-hub-cookie-notice',
  imports: [DvCookieNotificationComponent],
  template: `
    @if (store.isStudent && store.isLoggedIn) {
      <dv-cookie-notification
        [class]="store.theme"
        [class.above-navbar]="hasNavbarBelow(store)"
        [isCollapsible]="!store.isMobileBuild"
      />
    }
  `,
  styles: `
    dv-cookie-notification {
      position: fixed;
      inset-block-end: 1.25rem;
      inset-inline-end: 0;
      z-index: 4;
    }
    .above-navbar {
      inset-block-end: calc(5rem + env(safe-area-inset-bottom, 0px));
    }
  `,
})
export class HubCookieNoticeComponent {
  protected readonly store = inject(AppStore);
  /**
   * A template reaches members of its class but not imports, so the function is held as a field.
   */
  protected readonly hasNavbarBelow = hasNavbarBelow;
}
