import type { Routes } from '@angular/router';
import { AdminGuard } from '#app/shell/routes/route-guards';

/** Below `viru` in the areas of pupils, teachers and staff. */
export const viruRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () =>
      import('#app/tournaments/pupil/viru-page.component').then((module) => module.ViruPageComponent),
  },
  {
    path: 'builder',
    canActivate: [AdminGuard],
    loadComponent: () => import('./builder/viru-builder.component').then((module) => module.ViruBuilderComponent),
  },
];
