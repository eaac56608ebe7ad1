/*
 * Defines the downloads route, with its title and its menu data for teachers, parents and tutors.
 */
import type { Route } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';

export const downloadsRoute: Route = {
  path: 'downloads',
  title: 'pageTitle.downloads',
  data: { menuOf: { teacher: 2, parent: 4, tutor: 4 } } satisfies RouteData,
  // The dynamic import keeps the page out of the first bundle.
  loadComponent: () => import('./downloads/downloads-list.component').then((module) => module.DownloadsListComponent),
};
