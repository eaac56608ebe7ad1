import type { Route, Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';
import { vorlnameStepGuard } from '#app/shell/routes/route-guards';

/**
 * The page about the signed-in user. Links call it "details", and whatever else stands there shows the same page. The
 * query says which tab is open.
 */
export const accountRoute: Route = {
  path: 'account',
  children: [
    { path: '', pathMatch: 'full', redirectTo: 'details' },
    {
      path: ':subid',
      title: 'pageTitle.account',
      data: { menuOf: { student: 5, child: 5, tutee: 5 } } satisfies RouteData,
      loadComponent: () => import('./user-page/user-page.component').then((module) => module.UserPageComponent),
    },
  ],
};

const setup = () => import('./setup/main.component').then((module) => module.MainComponent);

/** The set-up wizard. All its steps have the same page, which shows the step that the address names. */
export const setupSteps: Routes = [
  ...['', 'welcome', 'password', 'details', 'parentinfo', 'timestables', 'invite'].map((path): Route => ({
    path,
    title: 'pageTitle.setup',
    loadComponent: setup,
  })),
  { path: 'vorlname', title: 'pageTitle.setup', canActivate: [vorlnameStepGuard], loadComponent: setup },
];

/** Where pupils are sent when their time for the day is up. */
export const timeUpRoute: Route = {
  path: '',
  title: 'pageTitle.timeUp',
  loadComponent: () => import('./wellbeing/time-up.component').then((module) => module.TimeUpComponent),
};
