import type { AppStore } from '#app/core/state/app.store';

/** Above this size in pixels, text counts as large. */
const USUAL_FONT_SIZE = 16;

/** The classes by which a page frame tells the style sheets how its user sees and works the pages. */
export const displayClasses = ({
  a11yTheme,
  settings,
  tabbing,
  typography,
}: Pick<AppStore, 'a11yTheme' | 'settings' | 'tabbing' | 'typography'>): Record<string, boolean> => ({
  'a11y-theme': a11yTheme,
  tabbing: !!tabbing,
  'xl-font': settings.fontSize > USUAL_FONT_SIZE,
  [typography]: true,
});
