import { inject } from '@angular/core';
import type { CanActivateFn, Routes } from '@angular/router';
import { isStartPage } from './first-texts';
import { TranslationFileLoader } from './translation-file.loader';

const wholeTextsGuard: CanActivateFn = (_route, { url }) => {
  const loader = inject(TranslationFileLoader);
  return isStartPage(url) || !!loader.english() || loader.whole().then(() => true);
};

/** Makes these pages wait for all texts, for visitors who leave the start page before they are there. */
export const afterTexts = (routes: Routes): Routes =>
  routes.map((route) => {
    if (route.redirectTo !== undefined) return route;
    const canActivate = [wholeTextsGuard, ...(route.canActivate ?? [])];
    const canActivateChild = [wholeTextsGuard, ...(route.canActivateChild ?? [])];
    return { ...route, canActivate, canActivateChild };
  });
