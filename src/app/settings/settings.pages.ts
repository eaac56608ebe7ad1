/*
 * Maps the name of each page component to a function that imports it on demand, so that importing
 * this table loads none of the pages themselves.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** Everybody's set-up, own page, settings and wellbeing. */
export const settingsPages: Pages = {
  MainComponent: {
    loadComponent: () => import('./setup/main.component').then((module) => module.MainComponent),
  },
  UserPageComponent: {
    loadComponent: () => import('./user-page/user-page.component').then((module) => module.UserPageComponent),
  },
  TimeUpComponent: {
    loadComponent: () => import('./wellbeing/time-up.component').then((module) => module.TimeUpComponent),
  },
};
