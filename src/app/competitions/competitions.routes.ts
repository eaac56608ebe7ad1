import type { Route } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';

/** Battles within a school, as pupils see them. */
export const pupilBattles: Route = {
  path: 'tournaments/:type',
  title: 'pageTitle.battles',
  data: { menuOf: { student: 3 } } satisfies RouteData,
  loadComponent: () =>
    import('./pupil/student-tournaments.component').then((module) => module.StudentTournamentsComponent),
};

/** The teachers' page, for schools and for trusts. */
export const teacherBattles = {
  data: { menuOf: { teacher: 1 } } satisfies RouteData,
  loadChildren: () => import('./page/tournaments.routes').then((module) => module.routes),
} satisfies Route;
