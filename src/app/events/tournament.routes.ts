import { inject } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { routePaths } from '#app/shell/routes/route-paths';
import { CustomTotvResultsComponent } from './results/custom-totv-results.component';

/**
 * The addresses below `/public/t`. Everybody can open the results; the other pages are for teachers and have their
 * guards.
 */
export const tournamentRoutes: Routes = [
  { path: 'p/:tournamentSlug', title: 'pageTitle.tournamentResults', component: CustomTotvResultsComponent },
  {
    path: '**',
    redirectTo: ({ queryParams, url }) => {
      const page = [routePaths.teacher.qlvo.onlineTournaments, ...url.map(({ path }) => path)];
      return inject(Router).createUrlTree(page, { queryParams });
    },
  },
];
