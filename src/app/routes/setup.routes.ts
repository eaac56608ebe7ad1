import type { Routes } from '@angular/router';
import { teleportRoute } from '#app/family/family.routes';
import { accountRoute, setupSteps } from '#app/settings/settings.routes';
import { LoggedInGuard } from '#app/shell/routes/route-guards';
import { shopRoutes } from '#app/shop/shop.routes';

/** The set-up of a new account, and the account's and the hub's pages outside the frame of the role areas. */
export const setupRoutes: Routes = [
  {
    path: 'setup',
    canActivate: [LoggedInGuard],
    children: [
      ...setupSteps,
      {
        path: 'user',
        children: [{ path: '', pathMatch: 'full', redirectTo: 'account' }, ...shopRoutes, accountRoute, teleportRoute],
      },
      {
        path: 'play',
        loadChildren: () => import('#app/play/setup-play.routes').then((module) => module.setupPlayRoutes),
      },
    ],
  },
];
