import type { ApplicationRef } from '@angular/core';
import { isField } from '#app/core/platform/is-field';

/**
 * Draws the page before a form gets the Enter key. Typing the last letter may have completed the form, while a slow
 * device still shows its button disabled, and the key would do nothing. Games take their keys without a field, and wait
 * for no drawing.
 */
export function drawBeforeEnter(application: ApplicationRef): void {
  const draw = ({ key, target }: KeyboardEvent) => key === 'Enter' && isField(target) && application.tick();
  document.addEventListener('keydown', draw, { capture: true });
}
