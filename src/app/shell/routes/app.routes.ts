import type { Route, Routes } from '@angular/router';
import { SPLASH_BACKDROP_ACTIVE, splashBackdropActive } from '#app/shell/splash/splash-backdrop-active';
import { legacyPathMatcher } from './legacy-path-matcher';
import { legacyRedirectRoutes } from './legacy-redirect.routes';
import { roleAreaRoutes, type Features } from './role-area.routes';
import type { RouteData } from './route-data';
import { PublicHomeGuard } from './route-guards';
import { teacherArea } from './teacher-area.routes';

type Layout = Pick<Route, 'component' | 'loadComponent'>;

/** Every feature that is built. A line here brings it into its areas and into the menus; without the line it is nowhere. */
const features: Features = {
  auth: () => import('#app/auth/auth.routes').then((module) => module.authRoutes),
  game: () => import('#app/play/game.routes').then((module) => module.gameRoutes),
  admin: () => import('#app/staff/admin.routes').then((module) => module.adminRoutes),
};

const frame = () =>
  import('#app/shell/chrome/standard-layout.component').then((module) => module.StandardLayoutComponent);
const splash = () =>
  import('#app/shell/splash/public-splash-shell.component').then((module) => module.PublicSplashShellComponent);
const home = () => import('#app/auth/home/home.component').then((module) => module.HomeComponent);

/** Pages that stand on the one backdrop of the start page. */
const splashRoutes = ({ auth }: Features): Route => ({
  path: '',
  loadComponent: splash,
  providers: [{ provide: SPLASH_BACKDROP_ACTIVE, useFactory: splashBackdropActive }],
  children: [
    { path: '', pathMatch: 'full', canActivate: [PublicHomeGuard], loadComponent: home },
    { path: 'login/:orgid', pathMatch: 'full', loadComponent: home },
    ...(auth ? [{ path: 'auth', data: { preload: true } satisfies RouteData, loadChildren: auth }] : []),
    {
      path: 'reset',
      loadComponent: () => import('#app/shell/support/reset.component').then((module) => module.ResetComponent),
    },
  ],
});

const detailsRequest: Route = {
  path: 'register/login-details-request',
  loadComponent: () =>
    import('#app/auth/details-request/registration-login-details-request.component').then(
      (module) => module.RegistrationLoginDetailsRequestComponent,
    ),
};

export const routesOf = (built: Features, layout: Layout): Routes => [
  // Without the play hub only staff have a home.
  ...teacherArea(built.game ? 'game' : 'qlvo/dashboard'),
  ...roleAreaRoutes(built, layout),
  {
    path: 'public',
    ...layout,
    children: [
      splashRoutes(built),
      detailsRequest,
      {
        path: 'info',
        pathMatch: 'full',
        loadComponent: () =>
          import('#app/shell/support/diagnostic.component').then((module) => module.DiagnosticComponent),
      },
    ],
  },
  ...(built.admin ? [{ path: 'admin', ...layout, loadChildren: built.admin }] : []),
  ...legacyRedirectRoutes,
  { path: '**', canMatch: [legacyPathMatcher], children: [] },
];

export const appRoutes: Routes = routesOf(features, { loadComponent: frame });

/** Fetches the code of the first page while the session is still being settled. */
export function prefetchFirstPage(path: string): void {
  const parts = /^\/(public\/?)?$/.test(path) ? [frame, splash, home] : [frame];
  // A failure shows when the page is opened.
  for (const load of parts) load().catch(() => undefined);
}
