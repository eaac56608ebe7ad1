import type { Pages } from '#app/shell/routes/tables/page-table';

/** Making and running tournaments across schools. */
export const eventsPages: Pages = {
  viruRoutes: { loadChildren: () => import('./viru.routes').then((module) => module.viruRoutes) },
  tournamentRoutes: { loadChildren: () => import('./tournament.routes').then((module) => module.tournamentRoutes) },
};
