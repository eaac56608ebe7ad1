import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

const moved = (pathMatch: 'prefix' | 'full', addresses: Record<string, string>): Routes =>
  Object.entries(addresses).map(([path, redirectTo]) => ({ path, pathMatch, redirectTo }));

/** Addresses of former releases, and the short ones that mails and other sites link to. The order counts. */
export const legacyRedirectRoutes: Routes = [
  {
    path: 'family',
    pathMatch: 'prefix',
    // The relative address keeps what follows "family"; the whole one drops it, as a visitor chooses who plays first.
    redirectTo: () =>
      inject(AppStore).isLoggedIn ? 'family/parent' : inject(Router).parseUrl(routePaths.family.switch),
  },
  ...moved('prefix', { auth: 'public/auth', info: 'public/info' }),
  ...moved('full', { 'login/:orgid': 'public/login/:orgid' }),
  ...moved('prefix', { register: 'public/register' }),
  ...moved('full', { registration: 'public/register' }),
  ...moved('prefix', {
    reset: 'public/reset',
    subscription: 'public/subscription',
    subscription2: 'public/subscription2',
    t: 'public/t',
    manage: 'school/teacher/manage',
    more: 'school/teacher/more',
    mtc: 'school/teacher/mtc',
    mtcl: 'school/teacher/mtcl',
    cogwick: 'school/teacher/cogwick',
    qlvo: 'school/teacher/qlvo',
    wonde: 'school/teacher/wonde',
  }),
  ...moved('full', { 'user/teleport': 'public/teleport' }),
  ...moved('prefix', { teleport: 'public/teleport' }),
  ...moved('full', { transfer: 'public/teleport' }),
  ...moved('prefix', { tutor: 'tutor/tutor' }),
];
