import type { AppStore } from '#app/core/state/app.store';

/** Whether the phone's navigation bar covers the lower edge of the window. */
export const hasNavbarBelow = (store: AppStore): boolean =>
  store.isMobileNavbarVisible && (store.isMobileView || store.isMobileBuild);

/**
 * Whether a page's own bar is the uppermost in the phone app. Only the adults of a family or tutor account have another
 * one above it.
 */
export const isTopmostBar = ({ isMobileBuild, isFamily, isTutor, isManager }: AppStore): boolean =>
  isMobileBuild && !((isFamily || isTutor) && isManager);
