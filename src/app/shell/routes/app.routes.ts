import type { Route, Routes } from '@angular/router';
import { SPLASH_BACKDROP_ACTIVE, splashBackdropActive } from '#app/shell/splash/splash-backdrop-active';
import { legacyPathMatcher } from './legacy-path-matcher';
import { legacyRedirectRoutes } from './legacy-redirect.routes';
import { roleAreaRoutes, type Features } from './role-area.routes';
import { PublicHomeGuard } from './route-guards';

type Layout = Pick<Route, 'component' | 'loadComponent'>;

/** Every feature that is built. A line here brings it into its areas and into the menus; without the line it is nowhere. */
const features: Features = {};

const layout: Layout = {
  loadComponent: () =>
    import('#app/shell/chrome/standard-layout.component').then((module) => module.StandardLayoutComponent),
};

const home = () => import('#app/shell/splash/home.component').then((module) => module.HomeComponent);

/** Pages that stand on the one backdrop of the start page. */
const splashRoutes = ({ auth }: Features): Route => ({
  path: '',
  loadComponent: () =>
    import('#app/shell/splash/public-splash-shell.component').then((module) => module.PublicSplashShellComponent),
  providers: [{ provide: SPLASH_BACKDROP_ACTIVE, useFactory: splashBackdropActive }],
  children: [
    { path: '', pathMatch: 'full', canActivate: [PublicHomeGuard], loadComponent: home },
    { path: 'login/:orgid', pathMatch: 'full', loadComponent: home },
    ...(auth ? [{ path: 'auth', loadChildren: auth }] : []),
    {
      path: 'reset',
      loadComponent: () => import('#app/shell/support/reset.component').then((module) => module.ResetComponent),
    },
  ],
});

export const routesOf = (built: Features, frame: Layout): Routes => [
  ...roleAreaRoutes(built, frame),
  { path: 'public', ...frame, children: [splashRoutes(built)] },
  ...legacyRedirectRoutes,
  { path: '**', canMatch: [legacyPathMatcher], children: [] },
];

export const appRoutes: Routes = routesOf(features, layout);
