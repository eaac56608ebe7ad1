import type { Pages } from '#app/shell/routes/tables/page-table';

/** Battles within a school. */
export const competitionsPages: Pages = {
  StudentTournamentsComponent: {
    loadComponent: () =>
      import('./pupil/student-tournaments.component').then((module) => module.StudentTournamentsComponent),
  },
};
