/*
 * Holds small route tables that the role areas, the set-up and the public area mount under paths
 * of their own. Their paths and redirects are relative, so the same table works wherever it is
 * mounted.
 */
import { billingGuard, LearnerGuard, ManagerGuard } from '../route-guards';
import type { TableRoute } from './page-table';

/**
 * "bands" must stand before ":subid", which would otherwise take it as the name of a section.
 */
export const accountRoutes: readonly TableRoute[] = [
  { path: '', pathMatch: 'full', redirectTo: 'details' },
  { path: 'bands', page: 'UserBandsComponent' },
  // One page for every section: the query says which tab is open.
  { path: ':subid', page: 'UserPageComponent' },
];

export const bandsRoutes: readonly TableRoute[] = [{ path: '', page: 'UserBandsComponent' }];

export const shopRoutes: readonly TableRoute[] = [{ path: '', page: 'Shop2Page' }];

/**
 * The places that mount this table ask only for a signed-in user; this guard narrows that to
 * pupils.
 */
export const teleportRoutes: readonly TableRoute[] = [
  { path: '', canActivate: [LearnerGuard], page: 'TransferComponent' },
];

export const pupilTournamentRoutes: readonly TableRoute[] = [
  { path: ':type', page: 'StudentTournamentsComponent' },
  { path: 'topofthevorls/:id', page: 'Viru2StudentPage' },
];

/**
 * If none of these pages exists, only redirects remain, and routesOf then drops the parent entry
 * as well.
 */
export const moreRoutes: readonly TableRoute[] = [
  { path: 'billing', canActivate: [billingGuard], page: 'SubscriptionDashboardComponent' },
  { path: 'subscriptions', pathMatch: 'full', redirectTo: 'billing' },
  { path: 'downloads', page: 'DownloadsListComponent' },
  { path: 'help', page: 'HelpComponent' },
  { path: '', pathMatch: 'full', redirectTo: 'downloads' },
];

/** For the adults of a family or tutor account. */
export const familyRoutes: readonly TableRoute[] = [
  { path: 'manage/:tab', canActivate: [ManagerGuard], page: 'FamilyPageComponent' },
  { path: 'manage', canActivate: [ManagerGuard], page: 'FamilyPageComponent' },
  { path: 'settings', canActivate: [ManagerGuard], page: 'FamilySettingsComponent' },
  { path: '', pathMatch: 'full', page: 'FamilyPortalComponent' },
];
