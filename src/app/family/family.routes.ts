import type { Route, Routes } from '@angular/router';
import { LearnerGuard, LoggedInGuard, ManagerGuard } from '#app/shell/routes/route-guards';

const learners = () => import('./manage/family-page.component').then((module) => module.FamilyPageComponent);

/** Where a family chooses who plays. */
export const familyPortal: Route = {
  path: '',
  pathMatch: 'full',
  loadComponent: () => import('./portal/family-portal.component').then((module) => module.FamilyPortalComponent),
};

/** For the adults of a family or tutor account. */
export const familyRoutes: Routes = [
  { path: 'manage/:tab', canActivate: [ManagerGuard], loadComponent: learners },
  { path: 'manage', canActivate: [ManagerGuard], loadComponent: learners },
  {
    path: 'settings',
    canActivate: [ManagerGuard],
    loadComponent: () =>
      import('./settings/family-settings.component').then((module) => module.FamilySettingsComponent),
  },
  familyPortal,
];

export const helpRoute: Route = {
  path: 'help',
  loadComponent: () => import('./help/help.component').then((module) => module.HelpComponent),
};

/** A pupil moves to another school or home. */
export const teleportRoute: Route = {
  path: 'teleport',
  canActivate: [LoggedInGuard, LearnerGuard],
  loadComponent: () => import('./transfer/transfer.component').then((module) => module.TransferComponent),
};
