/*
 * Maps the addresses below each mount point to lazily loaded pages. Only the trust page and the
 * overview ask for a logged-in manager; the landing page, the sign-in links and the forms have no
 * such guard here. The router takes the first route that fits, so "jwt/abc" opens a sign-in link
 * and not a form of type "jwt".
 */
import type { Route, Routes } from '@angular/router';
import { unsavedGuard } from '#app/kit/state/unsaved-changes';
import type { RouteData } from '#app/shell/routes/route-data';
import { LoggedInGuard, ManagerGuard } from '#app/shell/routes/route-guards';

/**
 * Spread into the three routes that begin with :type, which differ only in whether and how they
 * carry an orgid. unsavedGuard is asked whenever the user leaves one of them.
 */
const form = {
  title: 'pageTitle.subscribe',
  canDeactivate: [unsavedGuard],
  loadComponent: () => import('./form/page/subscription.component').then((module) => module.SubscriptionComponent),
} satisfies Route;
/**
 * Shared by the three link routes. The import runs only when one of them is first opened.
 */
const signInLink = () =>
  import('./pages/links/subscription-retrial.component').then((module) => module.SubscriptionRetrialComponent);

/**
 * Pages on which schools see and buy subscriptions. They are mounted at /public/subscription, /public/register/school
 * and /school/teacher/manage/subscriptions. The fixed words must come first, because any other word counts as a type of
 * form.
 */
export const routes: Routes = [
  {
    path: 'trust',
    title: 'pageTitle.subscriptions',
    canActivate: [LoggedInGuard, ManagerGuard],
    loadComponent: () =>
      import('./pages/trust/subscription-trust.component').then((module) => module.SubscriptionTrustComponent),
  },
  {
    path: '',
    title: 'pageTitle.subscribe',
    pathMatch: 'full',
    // With pathMatch 'full' this page answers only if nothing follows the mount point.
    loadComponent: () =>
      import('./pages/landing/subscription-home.component').then((module) => module.SubscriptionHomeComponent),
  },
  {
    path: 'overview',
    title: 'pageTitle.subscription',
    data: { menuOf: { teacher: 3 } } satisfies RouteData,
    canActivate: [LoggedInGuard, ManagerGuard],
    loadComponent: () =>
      import('./pages/overview/subscription-overview.component').then((module) => module.SubscriptionOverviewComponent),
  },
  { path: 'retrial/:retrialToken/s/:service/r/:redirect', title: 'pageTitle.signIn', loadComponent: signInLink },
  { path: 'retrial/:retrialToken/s/:service', title: 'pageTitle.signIn', loadComponent: signInLink },
  { path: 'jwt/:jwtToken', title: 'pageTitle.signIn', loadComponent: signInLink },
  { path: ':type', ...form },
  { path: ':type/org/:orgid', ...form },
  { path: ':type/:orgid', ...form },
];
