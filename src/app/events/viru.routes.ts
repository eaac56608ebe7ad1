/*
 * Maps the tournaments page and the event builder to their addresses, and loads the code of each
 * when its route is opened.
 */
import type { Routes } from '@angular/router';
import { unsavedGuard } from '#app/kit/state/unsaved-changes';
import { AdminGuard } from '#app/shell/routes/route-guards';

/** The addresses below `viru` for pupils, teachers and staff. */
export const viruRoutes: Routes = [
  {
    path: '',
    title: 'pageTitle.tournaments',
    pathMatch: 'full',
    loadComponent: () =>
      import('#app/tournaments/pupil/viru-page.component').then((module) => module.ViruPageComponent),
  },
  {
    path: 'builder',
    title: 'pageTitle.eventBuilder',
    canActivate: [AdminGuard],
    canDeactivate: [unsavedGuard],
    // The router asks `AdminGuard` first, so a refused visit doesn't load the builder.
    loadComponent: () => import('./builder/viru-builder.component').then((module) => module.ViruBuilderComponent),
  },
];
