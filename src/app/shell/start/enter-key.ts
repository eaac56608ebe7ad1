import type { ApplicationRef } from '@angular/core';
import { isField } from '#app/core/platform/is-field';

/**
 * A form that is complete with its last letter takes Enter in the same moment: without this, a slow device would still
 * show the button disabled, and the key would do nothing. Games take their keys without a field, and wait for no drawing.
 */
export function drawBeforeEnter(application: ApplicationRef): void {
  const draw = ({ key, target }: KeyboardEvent) => key === 'Enter' && isField(target) && application.tick();
  document.addEventListener('keydown', draw, { capture: true });
}
