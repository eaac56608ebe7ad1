import { inject } from '@angular/core';
import { type CanMatchFn, type Route, Router, type Routes } from '@angular/router';
import { NoticesService } from '#app/core/display/notices.service';
import { AppStore } from '#app/core/state/app.store';
import { subscriptionRoutes } from '#app/commerce/commerce.routes';
import { teacherBattles } from '#app/competitions/competitions.routes';
import { downloadsRoute } from '#app/school/school.routes';
import { signInAndReturn } from '#app/shell/routes/legacy-path-matcher';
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

const orderPlaced = 'school/teacher/manage/subscriptions/success';

/** The card checkout leads back to the placed order. Whose session has ended there is told what to do. */
const backFromCheckout: CanMatchFn = () => {
  if (inject(AppStore).isLoggedIn) return false;
  void inject(NoticesService).alert({ message: { key: 'subscriptionRenew.logInToSeeOrder' } });
  return signInAndReturn(inject(Router), `/${orderPlaced}`);
};

/**
 * The teachers' games and shop have another frame at the same path, in `roleAreaRoutes`. It takes what isn't here.
 */
export const teacherAreaRoutes: Routes = [
  ...signInLinks,
  { path: orderPlaced, canMatch: [backFromCheckout], children: [] },
  { path: 'school/teacher', pathMatch: 'full', redirectTo: 'school/teacher/game' },
  {
    path: 'school/teacher',
    loadComponent: () =>
      import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
    canActivate: [LoggedInGuard, ManagerGuard],
    children: pages,
  },
];
