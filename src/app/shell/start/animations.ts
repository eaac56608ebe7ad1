import { ANIMATION_MODULE_TYPE, type Provider } from '@angular/core';

/** Whether the device can animate: the systems of iPhones up to version 13 stumble over it. */
export const canAnimate = (root: Partial<Pick<Element, 'animate'>>, userAgent: string): boolean =>
  !!root.animate && !/iPhone OS (8|9|1[0-3])_/.test(userAgent);

/** Where the device can't animate, the controls and the style sheet's movements are at their end at once. */
export function provideAnimationsWherePossible(): Provider[] {
  const root = document.documentElement;
  if (canAnimate(root, navigator.userAgent)) return [];
  root.classList.add('no-animations');
  return [{ provide: ANIMATION_MODULE_TYPE, useValue: 'NoopAnimations' }];
}
