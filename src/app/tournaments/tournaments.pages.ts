import type { Pages } from '#app/shell/routes/tables/page-table';

/** Tournaments across schools, as those who take part see them. */
export const tournamentsPages: Pages = {
  Viru2StudentPage: {
    loadComponent: () => import('./page/viru2-student.page').then((module) => module.Viru2StudentPage),
  },
};
