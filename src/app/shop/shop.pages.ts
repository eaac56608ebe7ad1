import type { Pages } from '#app/shell/routes/tables/page-table';

/** The avatar shop and the bands. */
export const shopPages: Pages = {
  bandRoutes: { loadChildren: () => import('./bands/band.routes').then((module) => module.bandRoutes) },
  UserBandsComponent: {
    loadComponent: () => import('./bands/user-bands.component').then((module) => module.UserBandsComponent),
  },
};
