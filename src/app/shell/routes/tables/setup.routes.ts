import { LoggedInGuard, vorlnameStepGuard } from '../route-guards';
import { accountRoutes, bandsRoutes, shopRoutes, teleportRoutes } from './feature.routes';
import type { TableRoute } from './page-table';

/** Steps of the set-up: the wizard itself shows the one that the address names. */
const steps = ['', 'welcome', 'password', 'details', 'parentinfo', 'timestables', 'invite'];

/** The set-up of a new account, and the account's and the hub's pages outside the frame of the role areas. */
export const setupRoutes: readonly TableRoute[] = [
  {
    path: 'setup',
    needs: 'MainComponent',
    canActivate: [LoggedInGuard],
    children: [
      ...steps.map((path): TableRoute => ({ path, page: 'MainComponent' })),
      { path: 'vorlname', canActivate: [vorlnameStepGuard], page: 'MainComponent' },
      {
        path: 'user',
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'account' },
          { path: 'account', children: accountRoutes },
          { path: 'band', page: 'bandRoutes' },
          { path: 'teleport', children: teleportRoutes },
          { path: 'shop', children: shopRoutes },
          { path: 'bands', children: bandsRoutes },
        ],
      },
      { path: 'play', page: 'setupPlayRoutes' },
    ],
  },
];
