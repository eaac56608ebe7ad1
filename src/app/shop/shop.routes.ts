import type { Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';

const ownBands = () => import('./bands/user-bands.component').then((module) => module.UserBandsComponent);

/**
 * The addresses of the avatar shop and of the classes. They must come before the account's pages, which would otherwise
 * answer for "account/bands".
 */
export const shopRoutes: Routes = [
  {
    path: 'shop',
    title: 'pageTitle.shop',
    data: { menuOf: { student: 2, child: 2, tutee: 2 } } satisfies RouteData,
    loadComponent: () => import('./page/shop2.page').then((module) => module.Shop2Page),
  },
  {
    path: 'band',
    data: { menuOf: { student: 4, child: 4, tutee: 4 } } satisfies RouteData,
    loadChildren: () => import('./bands/band.routes').then((module) => module.bandRoutes),
  },
  { path: 'bands', title: 'pageTitle.classes', loadComponent: ownBands },
  { path: 'account/bands', title: 'pageTitle.classes', loadComponent: ownBands },
];
