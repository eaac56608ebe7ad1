import type { Route } from '@angular/router';

/** The page of a tournament between schools, for those who take part in it. */
export const pupilTournament: Route = {
  path: 'tournaments/topofthevorls/:id',
  title: 'viruHome.tournament',
  loadComponent: () => import('./page/viru2-student.page').then((module) => module.Viru2StudentPage),
};
