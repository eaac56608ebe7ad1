import type { Route } from '@angular/router';
import { ManagerGuard } from '#app/shell/routes/route-guards';

/** The teachers' report of the gigs, whose address lies among those of the games. */
export const baselineReportRoute: Route = {
  path: 'manage-baseline',
  title: 'pageTitle.gigReport',
  canActivate: [ManagerGuard],
  loadComponent: () =>
    import('#app/stats/baseline/baseline-page.component').then((module) => module.BaselinePageComponent),
};
