import type { Route } from '@angular/router';

export const downloadsRoute: Route = {
  path: 'downloads',
  title: 'pageTitle.downloads',
  loadComponent: () => import('./downloads/downloads-list.component').then((module) => module.DownloadsListComponent),
};
