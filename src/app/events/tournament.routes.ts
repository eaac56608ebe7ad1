import type { Routes } from '@angular/router';
import { CustomTotvResultsComponent } from './results/custom-totv-results.component';

/** Below `/public/t`: no sign-in is asked for. */
export const tournamentRoutes: Routes = [
  { path: 'p/:tournamentSlug', component: CustomTotvResultsComponent },
  { path: '', pathMatch: 'full', redirectTo: '/' },
];
