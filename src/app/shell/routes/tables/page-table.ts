import type { Route, Routes } from '@angular/router';
import { legacyPathMatcher } from '../legacy-path-matcher';
import type { RouteData } from '../route-data';

/** Pages and feature tables that have an address, whether they are built or not. */
export type PageName =
  | 'adminRoutes'
  | 'authRoutes'
  | 'bandRoutes'
  | 'DiagnosticComponent'
  | 'DownloadsListComponent'
  | 'FamilyPageComponent'
  | 'FamilyPortalComponent'
  | 'FamilyPrecheckComponent'
  | 'FamilySettingsComponent'
  | 'gameRoutes'
  | 'HelpComponent'
  | 'HomeComponent'
  | 'MainComponent'
  | 'ManageLayoutComponent'
  | 'MtcPage'
  | 'PublicSplashShellComponent'
  | 'RegistrationFamilyExtendComponent'
  | 'RegistrationLoginDetailsRequestComponent'
  | 'RegistrationPage'
  | 'ResetComponent'
  | 'SeatPurchaseAddProductComponent'
  | 'SeatPurchaseAddSeatsComponent'
  | 'SeatPurchaseComponent'
  | 'SeatPurchaseRenewalComponent'
  | 'setupPlayRoutes'
  | 'Shop2Page'
  | 'StandardLayoutComponent'
  | 'StudentTournamentsComponent'
  | 'Subscription2FtComponent'
  | 'Subscription2HomeComponent'
  | 'SubscriptionDashboardComponent'
  | 'subscriptionRoutes'
  | 'TeacherHomeComponent'
  | 'teacherTournamentRoutes'
  | 'TimeUpComponent'
  | 'tournamentRoutes'
  | 'TransferComponent'
  | 'TutorExtendComponent'
  | 'UserBandsComponent'
  | 'UserPageComponent'
  | 'Viru2StudentPage'
  | 'viruRoutes';

/** How to get at the code of each page. */
export type Pages = Partial<Record<PageName, Pick<Route, 'component' | 'loadComponent' | 'loadChildren'>>>;

/** A route entry that names its page. */
export interface TableRoute extends Omit<Route, 'children' | 'data'> {
  page?: PageName;
  /** The entry makes no sense without this page either. */
  needs?: PageName;
  data?: RouteData;
  children?: readonly TableRoute[];
}

/** A table without a page at its own address: whoever opens that goes home instead of seeing an empty frame. */
const goHome: Route = { path: '', pathMatch: 'full', canMatch: [legacyPathMatcher], children: [] };

/** The entries whose pages are there. What has no page has no address, and so no entry in a menu. */
export function routesOf(table: readonly TableRoute[], pages: Pages): Routes {
  return table.flatMap(({ page, needs, children, ...route }): Routes => {
    if ((page && !pages[page]) || (needs && !pages[needs])) return [];
    const entry: Route = { ...route, ...(page && pages[page]) };
    if (!children) return [entry];
    const below = routesOf(children, pages);
    if (below.every((child) => child.redirectTo !== undefined)) return [];
    const hasOwnPage = !route.path || below.some((child) => !child.path);
    return [{ ...entry, children: hasOwnPage ? below : [...below, goHome] }];
  });
}
