import type { Routes } from '@angular/router';

const form = () => import('./form/page/subscription.component').then((module) => module.SubscriptionComponent);

/**
 * Mounted at /public/subscription, /public/register/school and /school/teacher/manage/subscriptions.
 * The fixed words come first: any other word is a type of form.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'purchase' },
  { path: 'cancelled', pathMatch: 'full', redirectTo: 'purchase' },
  { path: ':type', loadComponent: form },
  { path: ':type/org/:orgid', loadComponent: form },
  { path: ':type/:orgid', loadComponent: form },
];
