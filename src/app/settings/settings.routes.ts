import type { Route, Routes } from '@angular/router';
import { vorlnameStepGuard } from '#app/shell/routes/route-guards';

/** Everybody's own page. It is one for every section: the query says which tab is open. */
export const accountRoute: Route = {
  path: 'account',
  children: [
    { path: '', pathMatch: 'full', redirectTo: 'details' },
    {
      path: ':subid',
      loadComponent: () => import('./user-page/user-page.component').then((module) => module.UserPageComponent),
    },
  ],
};

const setup = () => import('./setup/main.component').then((module) => module.MainComponent);

/** Steps of the set-up: the wizard itself shows the one that the address names. */
export const setupSteps: Routes = [
  ...['', 'welcome', 'password', 'details', 'parentinfo', 'timestables', 'invite'].map((path): Route => ({
    path,
    loadComponent: setup,
  })),
  { path: 'vorlname', canActivate: [vorlnameStepGuard], loadComponent: setup },
];

/** For a pupil whose time for today is up. */
export const timeUpRoute: Route = {
  path: '',
  loadComponent: () => import('./wellbeing/time-up.component').then((module) => module.TimeUpComponent),
};
