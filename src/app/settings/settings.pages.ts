import type { Pages } from '#app/shell/routes/tables/page-table';

/** Everybody's own page, settings and wellbeing. */
export const settingsPages: Pages = {
  TimeUpComponent: {
    loadComponent: () => import('./wellbeing/time-up.component').then((module) => module.TimeUpComponent),
  },
};
