import type { Route } from '@angular/router';

/** Battles within a school, as pupils see them. */
export const pupilBattles: Route = {
  path: 'tournaments/:type',
  title: 'pageTitle.battles',
  loadComponent: () =>
    import('./pupil/student-tournaments.component').then((module) => module.StudentTournamentsComponent),
};

/** The teachers' page, for schools and for trusts. */
export const teacherBattles = {
  loadChildren: () => import('./page/tournaments.routes').then((module) => module.routes),
} satisfies Route;
