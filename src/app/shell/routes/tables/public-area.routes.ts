import { SPLASH_BACKDROP_ACTIVE, splashBackdropActive } from '#app/shell/splash/splash-backdrop-active';
import { LoggedInGuard, PublicHomeGuard } from '../route-guards';
import { teleportRoutes } from './feature.routes';
import type { TableRoute } from './page-table';
import { registerRoutes, subscription2Routes } from './purchase.routes';

/** Pages for visitors. */
export const publicAreaRoutes: readonly TableRoute[] = [
  {
    path: 'public',
    page: 'StandardLayoutComponent',
    children: [
      {
        // These pages stand on the one backdrop of the start page.
        path: '',
        page: 'PublicSplashShellComponent',
        providers: [{ provide: SPLASH_BACKDROP_ACTIVE, useFactory: splashBackdropActive }],
        children: [
          { path: '', pathMatch: 'full', canActivate: [PublicHomeGuard], page: 'HomeComponent' },
          { path: 'login/:orgid', pathMatch: 'full', page: 'HomeComponent' },
          { path: 'auth', data: { preload: true }, page: 'authRoutes' },
          { path: 'reset', page: 'ResetComponent' },
          { path: 'subscription', page: 'subscriptionRoutes' },
          { path: 'subscription2', children: subscription2Routes },
        ],
      },
      {
        path: 't/:tournamentSlug',
        pathMatch: 'full',
        redirectTo: '/public/t/p/:tournamentSlug',
        needs: 'tournamentRoutes',
      },
      { path: 't', page: 'tournamentRoutes' },
      { path: 'info', pathMatch: 'full', page: 'DiagnosticComponent' },
      { path: 'teleport', canActivate: [LoggedInGuard], children: teleportRoutes },
      { path: 'register', children: registerRoutes },
      { path: 'registration', redirectTo: '/public/register' },
    ],
  },
];
