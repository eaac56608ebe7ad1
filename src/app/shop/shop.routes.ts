import type { Routes } from '@angular/router';

const ownBands = () => import('./bands/user-bands.component').then((module) => module.UserBandsComponent);

/** The avatar shop and the bands. Before the account's pages, which would take "account/bands". */
export const shopRoutes: Routes = [
  { path: 'shop', loadComponent: () => import('./page/shop2.page').then((module) => module.Shop2Page) },
  { path: 'band', loadChildren: () => import('./bands/band.routes').then((module) => module.bandRoutes) },
  { path: 'bands', loadComponent: ownBands },
  { path: 'account/bands', loadComponent: ownBands },
];
