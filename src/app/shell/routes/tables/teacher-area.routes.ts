import { LoggedInGuard, ManagerGuard } from '../route-guards';
import type { TableRoute } from './page-table';

/**
 * The pages behind the teacher's menus, by their address below "/school/teacher". A page gets its menu entry by standing
 * here; more exact addresses come first.
 */
const pages: readonly TableRoute[] = [
  { path: 'qlvo/dashboard', page: 'TeacherHomeComponent' },
  { path: 'qlvo/mat/stats', page: 'TeacherHomeComponent', data: { isStandIn: true } },
  { path: 'qlvo/online/tournaments', page: 'teacherTournamentRoutes' },
  { path: 'qlvo/mat/tournaments', page: 'teacherTournamentRoutes' },
  { path: 'qlvo/resources/downloads', page: 'DownloadsListComponent' },
  { path: 'cogwick/dashboard', page: 'TeacherHomeComponent' },
  {
    path: 'manage/subscriptions',
    pathMatch: 'full',
    redirectTo: 'manage/subscriptions/overview',
    needs: 'subscriptionRoutes',
  },
  { path: 'manage/subscriptions', page: 'subscriptionRoutes' },
];

/** A link that signs in needs no session, and ends the one that is there: it opens outside the teachers' frame. */
const signInLinks = ['school/teacher/manage', 'manage'].flatMap((area) =>
  ['retrial', 'jwt'].map((link): TableRoute => ({
    path: `${area}/subscriptions/${link}`,
    redirectTo: `public/subscription/${link}`,
  })),
);

/** The frame of these pages has the same path as the one of the pupils' pages, which takes what is not here. */
export const teacherAreaRoutes: readonly TableRoute[] = [
  ...signInLinks,
  { path: 'school/teacher', pathMatch: 'full', redirectTo: 'school/teacher/game' },
  {
    path: 'school/teacher',
    page: 'ManageLayoutComponent',
    canActivate: [LoggedInGuard, ManagerGuard],
    children: pages,
  },
];
