import type { ApplicationRef } from '@angular/core';

/**
 * A form that is complete with its last letter takes Enter in the same moment: without this, a slow device would still
 * show the button disabled, and the key would do nothing.
 */
export function drawBeforeEnter(application: ApplicationRef): void {
  document.addEventListener('keydown', ({ key }) => key === 'Enter' && application.tick(), { capture: true });
}
