import type { Route, Routes } from '@angular/router';
import { subscriptionRoutes } from '#app/commerce/commerce.routes';
import { teacherBattles } from '#app/competitions/competitions.routes';
import { downloadsRoute } from '#app/school/school.routes';
import { LoggedInGuard, ManagerGuard } from '#app/shell/routes/route-guards';

const home = () => import('#app/shell/manage/teacher-home.component').then((module) => module.TeacherHomeComponent);

/**
 * The pages behind the teacher's menus, by their address below "/school/teacher". A page gets its menu entry by
 * standing here; more exact addresses come first.
 */
const pages: Routes = [
  { path: 'qlvo/dashboard', title: 'pageTitle.dashboard', loadComponent: home },
  { path: 'qlvo/mat/stats', title: 'pageTitle.statistics', loadComponent: home },
  { path: 'qlvo/online/tournaments', ...teacherBattles },
  { path: 'qlvo/mat/tournaments', ...teacherBattles },
  { ...downloadsRoute, path: 'qlvo/resources/downloads' },
  { path: 'cogwick/dashboard', title: 'pageTitle.dashboard', loadComponent: home },
  { path: 'manage/subscriptions', pathMatch: 'full', redirectTo: 'manage/subscriptions/overview' },
  { path: 'manage/subscriptions', ...subscriptionRoutes },
];

/** A link that signs in needs no session, and ends the one that is there: it opens outside the teachers' frame. */
const signInLinks = ['school/teacher/manage', 'manage'].flatMap((area) =>
  ['retrial', 'jwt'].map((link): Route => ({
    path: `${area}/subscriptions/${link}`,
    redirectTo: `public/subscription/${link}`,
  })),
);

/** The frame of these pages has the same path as the one of the pupils' pages, which takes what is not here. */
export const teacherAreaRoutes: Routes = [
  ...signInLinks,
  { path: 'school/teacher', pathMatch: 'full', redirectTo: 'school/teacher/game' },
  {
    path: 'school/teacher',
    loadComponent: () =>
      import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
    canActivate: [LoggedInGuard, ManagerGuard],
    children: pages,
  },
];
