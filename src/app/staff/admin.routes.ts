/*
 * Maps the addresses of the staff area to pages whose code is loaded on demand. A single outer
 * route carries the guards and the pages are its children, so a new page has to go into the inner
 * list to be guarded. The bare address leads on to `tools`. Titles are written as keys, such as
 * `pageTitle.log`, not as words.
 */
import type { Routes } from '@angular/router';
import { AdminGuard, LoggedInGuard } from '#app/shell/routes/route-guards';

/**
 * The outer route has an empty path, so it adds guards without adding a segment to the address. If
 * both guards refuse, the result of the earlier one decides where the user goes, so their order
 * matters. The redirect needs `pathMatch: 'full'` because an empty path is a prefix of every
 * address.
 */
export const adminRoutes: Routes = [
  {
    path: '',
    canActivate: [LoggedInGuard, AdminGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'tools' },
      {
        path: 'tools',
        title: 'pageTitle.adminTools',
        // The router needs the component class itself, so `then` takes the named export out of the
        // loaded module. Renaming the class means changing it here too.
        loadComponent: () => import('./tools/admin-tools.page').then((module) => module.AdminToolsPage),
      },
      {
        path: 'feature-calculator',
        title: 'pageTitle.features',
        // The import path has to stay a literal in each route. The bundler makes a separate chunk
        // from it, which it couldn't do for a path put together at run time.
        loadComponent: () =>
          import('./features/feature-calculator.page').then((module) => module.FeatureCalculatorPage),
      },
      {
        path: 'switch-accounts',
        title: 'pageTitle.switchAccounts',
        loadComponent: () =>
          import('./switching/admin-switch-users.component').then((module) => module.AdminSwitchUsersComponent),
      },
      {
        path: 'log',
        title: 'pageTitle.log',
        loadComponent: () => import('./log/admin-log.component').then((module) => module.AdminLogComponent),
      },
      {
        path: 'manage-profiles',
        title: 'pageTitle.profiles',
        loadComponent: () =>
          import('./profiles/admin-manage-profiles.component').then((module) => module.AdminManageProfilesComponent),
      },
      {
        path: 'dlo',
        title: 'pageTitle.matches',
        loadComponent: () => import('./matches/admin-dlo.component').then((module) => module.AdminDloComponent),
      },
      {
        path: 'marketing',
        title: 'pageTitle.marketing',
        loadComponent: () =>
          import('./marketing/admin-marketing.component').then((module) => module.AdminMarketingComponent),
      },
      {
        path: 'wonde',
        title: 'pageTitle.schoolData',
        loadComponent: () => import('./mis/admin-wonde.component').then((module) => module.AdminWondeComponent),
      },
      {
        path: 'question-generator',
        title: 'pageTitle.questions',
        loadComponent: () =>
          import('./question-generator/question-generator.component').then(
            (module) => module.QuestionGeneratorComponent,
          ),
      },
      {
        path: 'error-test',
        title: 'pageTitle.errorTest',
        loadComponent: () =>
          import('./error-test/admin-error-test.component').then((module) => module.AdminErrorTestComponent),
      },
      {
        path: 'login',
        title: 'pageTitle.signInAs',
        // Though this page lives with the sign-in code, it is a child like the others, so both
        // guards apply: it is not a way in for someone who is signed out.
        loadComponent: () =>
          import('#app/auth/staff-login/admin-login.component').then((module) => module.AdminLoginComponent),
      },
      {
        path: 'org-settings',
        title: 'pageTitle.orgSettings',
        loadComponent: () =>
          import('#app/school/terms/admin-org-settings.component').then((module) => module.AdminOrgSettingsComponent),
      },
      {
        path: 'failed-family-payments',
        title: 'pageTitle.familyPayments',
        loadComponent: () =>
          import('./payments/admin-failed-family-payment.component').then(
            (module) => module.AdminFailedFamilyPaymentComponent,
          ),
      },
      {
        path: 'country-payment-config',
        title: 'pageTitle.countryPayments',
        loadComponent: () =>
          import('./payments/country-payment-admin.component').then((module) => module.CountryPaymentAdminComponent),
      },
      { path: 'viru', loadChildren: () => import('#app/events/viru.routes').then((module) => module.viruRoutes) },
      {
        path: 'components',
        title: 'pageTitle.components',
        // Paths match by prefix, so this route also fits the start of `components/model-page`. It
        // has no children to take the remaining segment, so the router gives it up there and goes
        // on to the next route.
        loadComponent: () =>
          import('#app/kit/showcase/admin-gui-examples.component').then((module) => module.AdminGuiExamplesComponent),
      },
      {
        path: 'components/model-page',
        title: 'pageTitle.modelPage',
        loadComponent: () =>
          import('#app/kit/showcase/model-page/model-page-example.component').then(
            (module) => module.ModelPageExampleComponent,
          ),
      },
    ],
  },
];
