import { inject } from '@angular/core';
import { type CanActivateFn, type CanDeactivateFn, type Route, Router, type Routes } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { PAID_RENEWAL_KEY } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import { unsavedGuard } from '#app/kit/state/unsaved-changes';
import type { RouteData } from '#app/shell/routes/route-data';
import { billingGuard, renewalGuard } from '#app/shell/routes/route-guards';

type Buyer = NonNullable<RouteData['orgType']>;

export const subscriptionRoutes = {
  data: { menuOf: { teacher: 3 } } satisfies RouteData,
  loadChildren: () => import('./subscriptions/subscription.routes').then((module) => module.routes),
} satisfies Route;

/**
 * Leads to the older page if a year was paid for there but not yet ordered, because the session had ended. That page
 * orders it; here it would be sold once more.
 */
const unlessPaid: CanActivateFn = async () => {
  const [router, storage, { org }] = [inject(Router), inject(StorageService), inject(AppStore)];
  const paid = await storage.getItem(`${PAID_RENEWAL_KEY}${org?.id}`).catch(() => null);
  return !paid || router.parseUrl('/public/register/family/extend');
};

export const billingRoute: Route = {
  path: 'billing',
  title: 'pageTitle.billing',
  data: { menuOf: { parent: 5, tutor: 5 } } satisfies RouteData,
  // Whoever comes from that older page has been told there that the order must wait, and may still look at their bills.
  canActivate: [billingGuard, (...to) => inject(Router).url.includes('/extend') || unlessPaid(...to)],
  loadComponent: () =>
    import('./subscriptions/pages/billing/subscription-dashboard.component').then(
      (module) => module.SubscriptionDashboardComponent,
    ),
};

/** The page on which a new family or tutor signs up and buys seats. */
export const seatPurchase = (path: string, orgType: Buyer, data?: RouteData): Route => ({
  path,
  title: 'pageTitle.subscribe',
  data: { orgType, ...data } satisfies RouteData,
  canDeactivate: [unsavedGuard],
  loadComponent: () => import('./seats/wizards/seat-purchase.component').then((module) => module.SeatPurchaseComponent),
});

const renewal: Route = {
  path: 'renew/:orgId/:userId',
  title: 'pageTitle.renew',
  canActivate: [unlessPaid],
  canDeactivate: [unsavedGuard],
  loadComponent: () =>
    import('./seats/wizards/seat-purchase-renewal.component').then((module) => module.SeatPurchaseRenewalComponent),
};
const moreSeats: Route = {
  path: 'add-seats/:orgId/:userId',
  title: 'pageTitle.addSeats',
  canDeactivate: [unsavedGuard],
  loadComponent: () =>
    import('./seats/wizards/seat-purchase-add-seats.component').then((module) => module.SeatPurchaseAddSeatsComponent),
};
/** What a family or tutor with an account may buy. */
export const laterPurchases: Routes = [renewal, moreSeats];

/** Data of a route whose page runs inside the sibling product's site. */
const embedded = { serviceType: 'cogwick', embedded: true } satisfies RouteData;
/** The same page inside the sibling product's site. `unlessPaid` has no say: the older page never sold it. */
const within = (route: Route): Route => ({
  ...route,
  path: `${route.path}/cogwick`,
  data: embedded,
  canActivate: [],
});

/** Keeps a page until its card is charged, because only the page can order what was paid for. */
const onceCharged: CanDeactivateFn<{ isCharging(): boolean }> = (page) => !page.isCharging();

const earlierForm = (type: Buyer): Route => ({
  path: `${type}_old`,
  title: 'pageTitle.subscribe',
  data: { type } satisfies RouteData,
  canDeactivate: [onceCharged, unsavedGuard],
  loadComponent: () => import('./family/registration/registration.page').then((module) => module.RegistrationPage),
});

/**
 * Pages on which families and tutors sign up, renew and buy more. Schools have pages of their own: see
 * `subscription.routes.ts`.
 */
export const registerRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/subscription' },
  earlierForm('family'),
  earlierForm('tutor'),
  {
    path: 'family/extend',
    title: 'pageTitle.renew',
    canActivate: [renewalGuard('family')],
    canDeactivate: [onceCharged],
    loadComponent: () =>
      import('./family/renewal/registration-family-extend.component').then(
        (module) => module.RegistrationFamilyExtendComponent,
      ),
  },
  {
    path: 'tutor/extend',
    title: 'pageTitle.renew',
    canActivate: [renewalGuard('tutor')],
    canDeactivate: [onceCharged],
    loadComponent: () =>
      import('./family/renewal/tutor-extend.component').then((module) => module.TutorExtendComponent),
  },
  {
    path: 'family',
    children: [
      {
        path: '',
        title: 'pageTitle.subscribe',
        loadComponent: () =>
          import('./seats/wizards/family-precheck.component').then((module) => module.FamilyPrecheckComponent),
      },
      seatPurchase('subscribe', 'family'),
      seatPurchase('cogwick', 'family', embedded),
    ],
  },
  { path: 'tutor', children: [seatPurchase('', 'tutor'), seatPurchase('cogwick', 'tutor', embedded)] },
  ...laterPurchases,
  ...laterPurchases.map(within),
  {
    path: 'add-product/:orgId/:userId/cogwick',
    title: 'pageTitle.addProduct',
    data: embedded,
    canDeactivate: [unsavedGuard],
    loadComponent: () =>
      import('./seats/wizards/seat-purchase-add-product.component').then(
        (module) => module.SeatPurchaseAddProductComponent,
      ),
  },
  { path: 'school', ...subscriptionRoutes },
  {
    path: 'login-details-request',
    title: 'pageTitle.requestDetails',
    canDeactivate: [unsavedGuard],
    loadComponent: () =>
      import('#app/auth/details-request/registration-login-details-request.component').then(
        (module) => module.RegistrationLoginDetailsRequestComponent,
      ),
  },
];

const schoolForm = (path: string): Route => ({
  path,
  title: 'pageTitle.subscribe',
  loadComponent: () =>
    import('./subscriptions/pages/landing/subscription2-home.component').then(
      (module) => module.Subscription2HomeComponent,
    ),
});
const homeForm = (type: Buyer): Route => ({
  path: type,
  title: 'pageTitle.subscribe',
  data: { type } satisfies RouteData,
  loadComponent: () =>
    import('./subscriptions/pages/stepper/subscription2-ft.component').then(
      (module) => module.Subscription2FtComponent,
    ),
});

/** The second version of the subscription forms. All its addresses for schools show one page, whatever they ask for. */
export const subscription2Routes: Routes = [
  schoolForm(''),
  homeForm('family'),
  homeForm('tutor'),
  schoolForm('school'),
  schoolForm('school/retrial/:retrialToken/s/:service/r/:redirect'),
  schoolForm('school/retrial/:retrialToken/s/:service'),
  schoolForm('school/jwt/:jwtToken'),
  schoolForm('school/:type'),
  schoolForm('school/:type/org/:orgid'),
  schoolForm('school/:type/:orgid'),
];
