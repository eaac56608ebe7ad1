/*
 * Ties two page names to lazy imports, one of a whole route table, the other of a single
 * component.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** Battles within a school. */
export const competitionsPages: Pages = {
  teacherTournamentRoutes: { loadChildren: () => import('./page/tournaments.routes').then((module) => module.routes) },
  StudentTournamentsComponent: {
    loadComponent: () =>
      import('./pupil/student-tournaments.component').then((module) => module.StudentTournamentsComponent),
  },
};
