/*
 * Maps names to loaders whose dynamic imports run only when a loader is called, so that reading
 * this table loads none of the pages.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** The avatar shop and the bands. */
export const shopPages: Pages = {
  Shop2Page: { loadComponent: () => import('./page/shop2.page').then((module) => module.Shop2Page) },
  bandRoutes: { loadChildren: () => import('./bands/band.routes').then((module) => module.bandRoutes) },
  UserBandsComponent: {
    loadComponent: () => import('./bands/user-bands.component').then((module) => module.UserBandsComponent),
  },
};
