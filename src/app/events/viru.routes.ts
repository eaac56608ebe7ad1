import type { Routes } from '@angular/router';

/** Below `viru` in the areas of pupils and teachers. */
export const viruRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    loadComponent: () =>
      import('#app/tournaments/pupil/viru-page.component').then((module) => module.ViruPageComponent),
  },
];
