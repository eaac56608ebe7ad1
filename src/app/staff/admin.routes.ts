import type { Routes } from '@angular/router';
import { AdminGuard, LoggedInGuard } from '#app/shell/routes/route-guards';

export const adminRoutes: Routes = [
  {
    path: '',
    canActivate: [LoggedInGuard, AdminGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'tools' },
      {
        path: 'tools',
        loadComponent: () => import('./tools/admin-tools.page').then((module) => module.AdminToolsPage),
      },
      {
        path: 'feature-calculator',
        loadComponent: () =>
          import('./features/feature-calculator.page').then((module) => module.FeatureCalculatorPage),
      },
      {
        path: 'switch-accounts',
        loadComponent: () =>
          import('./switching/admin-switch-users.component').then((module) => module.AdminSwitchUsersComponent),
      },
      {
        path: 'log',
        loadComponent: () => import('./log/admin-log.component').then((module) => module.AdminLogComponent),
      },
      {
        path: 'manage-profiles',
        loadComponent: () =>
          import('./profiles/admin-manage-profiles.component').then((module) => module.AdminManageProfilesComponent),
      },
      {
        path: 'dlo',
        loadComponent: () => import('./matches/admin-dlo.component').then((module) => module.AdminDloComponent),
      },
      {
        path: 'marketing',
        loadComponent: () =>
          import('./marketing/admin-marketing.component').then((module) => module.AdminMarketingComponent),
      },
      {
        path: 'wonde',
        loadComponent: () => import('./mis/admin-wonde.component').then((module) => module.AdminWondeComponent),
      },
      {
        path: 'question-generator',
        loadComponent: () =>
          import('./question-generator/question-generator.component').then(
            (module) => module.QuestionGeneratorComponent,
          ),
      },
      {
        path: 'error-test',
        loadComponent: () =>
          import('./error-test/admin-error-test.component').then((module) => module.AdminErrorTestComponent),
      },
      {
        path: 'login',
        loadComponent: () =>
          import('#app/auth/staff-login/admin-login.component').then((module) => module.AdminLoginComponent),
      },
      {
        path: 'org-settings',
        loadComponent: () =>
          import('#app/school/terms/admin-org-settings.component').then((module) => module.AdminOrgSettingsComponent),
      },
      {
        path: 'failed-family-payments',
        loadComponent: () =>
          import('./payments/admin-failed-family-payment.component').then(
            (module) => module.AdminFailedFamilyPaymentComponent,
          ),
      },
      {
        path: 'country-payment-config',
        loadComponent: () =>
          import('./payments/country-payment-admin.component').then((module) => module.CountryPaymentAdminComponent),
      },
      { path: 'viru', loadChildren: () => import('#app/events/viru.routes').then((module) => module.viruRoutes) },
      {
        path: 'components',
        loadComponent: () =>
          import('#app/kit/showcase/admin-gui-examples.component').then((module) => module.AdminGuiExamplesComponent),
      },
      {
        path: 'components/model-page',
        loadComponent: () =>
          import('#app/kit/showcase/model-page/model-page-example.component').then(
            (module) => module.ModelPageExampleComponent,
          ),
      },
    ],
  },
];
