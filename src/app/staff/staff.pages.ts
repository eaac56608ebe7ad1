import type { Pages } from '#app/shell/routes/tables/page-table';

/** The tools of the service's own staff. */
export const staffPages: Pages = {
  adminRoutes: { loadChildren: () => import('./admin.routes').then((module) => module.adminRoutes) },
};
