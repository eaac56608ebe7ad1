import type { Routes } from '@angular/router';
import { SPLASH_BACKDROP_ACTIVE, splashBackdropActive } from '#app/shell/splash/splash-backdrop-active';
import { legacyPathMatcher } from './legacy-path-matcher';
import { legacyRedirectRoutes } from './legacy-redirect.routes';
import { PublicHomeGuard } from './route-guards';

const home = () => import('#app/shell/splash/home.component').then((module) => module.HomeComponent);

const publicRoutes: Routes = [
  {
    path: '',
    loadComponent: () =>
      import('#app/shell/splash/public-splash-shell.component').then((module) => module.PublicSplashShellComponent),
    providers: [{ provide: SPLASH_BACKDROP_ACTIVE, useFactory: splashBackdropActive }],
    children: [
      { path: '', pathMatch: 'full', canActivate: [PublicHomeGuard], loadComponent: home },
      { path: 'login/:orgid', pathMatch: 'full', loadComponent: home },
    ],
  },
];

export const appRoutes: Routes = [
  { path: 'public', children: publicRoutes },
  ...legacyRedirectRoutes,
  { path: '**', canMatch: [legacyPathMatcher], children: [] },
];
