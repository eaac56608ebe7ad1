import type { Route, Routes } from '@angular/router';
import { unsavedGuard } from '#app/kit/state/unsaved-changes';
import type { RouteData } from '#app/shell/routes/route-data';
import { LearnerGuard, LoggedInGuard, ManagerGuard } from '#app/shell/routes/route-guards';

const managePage = () => import('./manage/family-page.component').then((module) => module.FamilyPageComponent);

/** The page on which the members of a family choose who plays. */
export const familyPortal: Route = {
  path: '',
  title: 'pageTitle.switchUser',
  pathMatch: 'full',
  loadComponent: () => import('./portal/family-portal.component').then((module) => module.FamilyPortalComponent),
};

/**
 * The pages of a family's or tutor's account. All but the portal are for its adults. The service's staff may open them
 * too, in a school's account.
 */
export const familyRoutes: Routes = [
  {
    path: 'manage/:tab',
    title: 'pageTitle.users',
    canActivate: [ManagerGuard],
    canDeactivate: [unsavedGuard],
    loadComponent: managePage,
  },
  {
    path: 'manage',
    title: 'pageTitle.users',
    canActivate: [ManagerGuard],
    canDeactivate: [unsavedGuard],
    loadComponent: managePage,
  },
  {
    path: 'settings',
    title: 'pageTitle.settings',
    data: { menuOf: { parent: 3, tutor: 3 } } satisfies RouteData,
    canActivate: [ManagerGuard],
    loadComponent: () =>
      import('./settings/family-settings.component').then((module) => module.FamilySettingsComponent),
  },
  familyPortal,
];

export const helpRoute: Route = {
  path: 'help',
  title: 'pageTitle.help',
  loadComponent: () => import('./help/help.component').then((module) => module.HelpComponent),
};

/** The page on which a pupil moves to another school or home. */
export const teleportRoute: Route = {
  path: 'teleport',
  title: 'pageTitle.teleport',
  canActivate: [LoggedInGuard, LearnerGuard],
  loadComponent: () => import('./transfer/transfer.component').then((module) => module.TransferComponent),
};
