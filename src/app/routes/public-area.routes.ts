/*
 * Lays out the addresses below "/public" inside the standard frame. The first group has an empty
 * path: it adds the splash shell and its backdrop around its pages, but nothing to their address,
 * so "auth" is reached at "/public/auth". An address that no page of the group takes falls through
 * to the entries after it. Of the entries written out here, only the start page has a guard.
 */
import type { Routes } from '@angular/router';
import { HomeComponent } from '#app/auth/home/home.component';
import { registerRoutes, subscription2Routes, subscriptionRoutes } from '#app/commerce/commerce.routes';
import { teleportRoute } from '#app/family/family.routes';
import { StandardLayoutComponent } from '#app/shell/chrome/standard-layout.component';
import type { RouteData } from '#app/shell/routes/route-data';
import { PublicHomeGuard } from '#app/shell/routes/route-guards';
import { PublicSplashShellComponent } from '#app/shell/splash/public-splash-shell.component';
import { SPLASH_BACKDROP_ACTIVE, splashBackdropActive } from '#app/shell/splash/splash-backdrop-active';

/** Pages for visitors. */
export const publicAreaRoutes: Routes = [
  {
    path: 'public',
    component: StandardLayoutComponent,
    children: [
      {
        // Pages that stand on the one backdrop of the start page.
        path: '',
        component: PublicSplashShellComponent,
        providers: [{ provide: SPLASH_BACKDROP_ACTIVE, useFactory: splashBackdropActive }],
        children: [
          // The start page comes with the first script: asked for later, it would cost a first visit more round trips.
          { path: '', pathMatch: 'full', canActivate: [PublicHomeGuard], component: HomeComponent },
          { path: 'login/:orgid', pathMatch: 'full', component: HomeComponent },
          {
            path: 'auth',
            data: { preload: true } satisfies RouteData,
            // Loaded apart from the first script, with `preload` in the route's data as the mark
            // for fetching it ahead.
            loadChildren: () => import('#app/auth/auth.routes').then((module) => module.authRoutes),
          },
          {
            path: 'reset',
            title: 'pageTitle.reset',
            loadComponent: () => import('#app/shell/support/reset.component').then((module) => module.ResetComponent),
          },
          { path: 'subscription', ...subscriptionRoutes },
          { path: 'subscription2', children: subscription2Routes },
        ],
      },
      { path: 't/:tournamentSlug', pathMatch: 'full', redirectTo: '/public/t/p/:tournamentSlug' },
      {
        path: 't',
        // Takes "t/p/abc", but not "t/abc": the redirect above wants exactly one segment after "t"
        // and turns that into "/public/t/p/abc". Its full match is what keeps the result from
        // being redirected again.
        loadChildren: () => import('#app/events/tournament.routes').then((module) => module.tournamentRoutes),
      },
      {
        path: 'info',
        title: 'pageTitle.diagnostics',
        pathMatch: 'full',
        // With the full match, a longer address such as "info/x" doesn't open this page.
        loadComponent: () =>
          import('#app/shell/support/diagnostic.component').then((module) => module.DiagnosticComponent),
      },
      teleportRoute,
      { path: 'register', children: registerRoutes },
      { path: 'registration', redirectTo: '/public/register' },
    ],
  },
];
