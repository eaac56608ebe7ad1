/*
 * Maps page names to functions that import the page's module and pick one export from it. Nothing
 * is fetched until such a function is called, so each import has to stay inside its arrow
 * function. The entries hold loaders only: titles, guards and route data are set on routes, as in
 * `commerce.routes.ts`, which imports the same modules itself. A page that is moved or renamed
 * must therefore be changed in both places.
 */
import type { Pages } from '#app/shell/routes/tables/page-table';

/** Trials, subscriptions and seats. */
export const commercePages: Pages = {
  FamilyPrecheckComponent: {
    loadComponent: () =>
      import('./seats/wizards/family-precheck.component').then((module) => module.FamilyPrecheckComponent),
  },
  SeatPurchaseComponent: {
    loadComponent: () =>
      import('./seats/wizards/seat-purchase.component').then((module) => module.SeatPurchaseComponent),
  },
  SeatPurchaseRenewalComponent: {
    loadComponent: () =>
      import('./seats/wizards/seat-purchase-renewal.component').then((module) => module.SeatPurchaseRenewalComponent),
  },
  SeatPurchaseAddSeatsComponent: {
    loadComponent: () =>
      import('./seats/wizards/seat-purchase-add-seats.component').then(
        (module) => module.SeatPurchaseAddSeatsComponent,
      ),
  },
  SeatPurchaseAddProductComponent: {
    loadComponent: () =>
      import('./seats/wizards/seat-purchase-add-product.component').then(
        (module) => module.SeatPurchaseAddProductComponent,
      ),
  },
  subscriptionRoutes: {
    // Uses `loadChildren` because the module exports a list of routes, under the name `routes`,
    // and not a component.
    loadChildren: () => import('./subscriptions/subscription.routes').then((module) => module.routes),
  },
  Subscription2FtComponent: {
    loadComponent: () =>
      import('./subscriptions/pages/stepper/subscription2-ft.component').then(
        (module) => module.Subscription2FtComponent,
      ),
  },
  Subscription2HomeComponent: {
    loadComponent: () =>
      import('./subscriptions/pages/landing/subscription2-home.component').then(
        (module) => module.Subscription2HomeComponent,
      ),
  },
  SubscriptionDashboardComponent: {
    loadComponent: () =>
      import('./subscriptions/pages/billing/subscription-dashboard.component').then(
        (module) => module.SubscriptionDashboardComponent,
      ),
  },
  RegistrationPage: {
    // In `commerce.routes.ts` the routes to this page and to the two below call its `isCharging()`
    // before anyone may leave.
    loadComponent: () => import('./family/registration/registration.page').then((module) => module.RegistrationPage),
  },
  RegistrationFamilyExtendComponent: {
    loadComponent: () =>
      import('./family/renewal/registration-family-extend.component').then(
        (module) => module.RegistrationFamilyExtendComponent,
      ),
  },
  TutorExtendComponent: {
    loadComponent: () =>
      import('./family/renewal/tutor-extend.component').then((module) => module.TutorExtendComponent),
  },
};
