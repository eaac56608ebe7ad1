/*
 * Maps the downloads page to a loader that fetches its code on demand.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** Set-up, terms and downloads. */
export const schoolPages: Pages = {
  DownloadsListComponent: {
    loadComponent: () => import('./downloads/downloads-list.component').then((module) => module.DownloadsListComponent),
  },
};
