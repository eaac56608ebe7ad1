import type { Route } from '@angular/router';

/** A tournament across schools, as those who take part see it. */
export const pupilTournament: Route = {
  path: 'tournaments/topofthevorls/:id',
  loadComponent: () => import('./page/viru2-student.page').then((module) => module.Viru2StudentPage),
};
