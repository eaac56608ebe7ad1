import type { Pages } from './page-table';

const frame = () =>
  import('#app/shell/chrome/standard-layout.component').then((module) => module.StandardLayoutComponent);
const splash = () =>
  import('#app/shell/splash/public-splash-shell.component').then((module) => module.PublicSplashShellComponent);
const home = () => import('#app/auth/home/home.component').then((module) => module.HomeComponent);

/**
 * Every page that is built. A line here brings it to all the addresses that the tables give it, and into the menus;
 * without the line it is nowhere.
 */
export const builtPages: Pages = {
  StandardLayoutComponent: { loadComponent: frame },
  PublicSplashShellComponent: { loadComponent: splash },
  HomeComponent: { loadComponent: home },
  authRoutes: { loadChildren: () => import('#app/auth/auth.routes').then((module) => module.authRoutes) },
  gameRoutes: { loadChildren: () => import('#app/play/game.routes').then((module) => module.gameRoutes) },
  setupPlayRoutes: {
    loadChildren: () => import('#app/play/setup-play.routes').then((module) => module.setupPlayRoutes),
  },
  adminRoutes: { loadChildren: () => import('#app/staff/admin.routes').then((module) => module.adminRoutes) },
  ManageLayoutComponent: {
    loadComponent: () =>
      import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
  },
  TeacherHomeComponent: {
    loadComponent: () =>
      import('#app/shell/manage/teacher-home.component').then((module) => module.TeacherHomeComponent),
  },
  TimeUpComponent: {
    loadComponent: () => import('#app/settings/wellbeing/time-up.component').then((module) => module.TimeUpComponent),
  },
  RegistrationLoginDetailsRequestComponent: {
    loadComponent: () =>
      import('#app/auth/details-request/registration-login-details-request.component').then(
        (module) => module.RegistrationLoginDetailsRequestComponent,
      ),
  },
  DiagnosticComponent: {
    loadComponent: () => import('#app/shell/support/diagnostic.component').then((module) => module.DiagnosticComponent),
  },
  ResetComponent: {
    loadComponent: () => import('#app/shell/support/reset.component').then((module) => module.ResetComponent),
  },
};

/** Fetches the code of the first page while the session is still being settled. */
export function prefetchFirstPage(path: string): void {
  const parts = /^\/(public\/?)?$/.test(path) ? [frame, splash, home] : [frame];
  // A failure shows when the page is opened.
  for (const load of parts) load().catch(() => undefined);
}
