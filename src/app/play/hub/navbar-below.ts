import type { AppStore } from '#app/core/state/app.store';

/** Whether the phone's navigation bar covers the lower edge of the window. */
export const hasNavbarBelow = (store: AppStore): boolean =>
  store.isMobileNavbarVisible && (store.isMobileView || store.isMobileBuild);
