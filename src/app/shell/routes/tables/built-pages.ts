/*
 * Ties page names to code: routesOf spreads the entry found under a route's name into that route.
 * Two frames are imported directly and load together with this table, while the others sit behind
 * dynamic imports that run when the router needs them. The type is partial, so a name left out
 * still compiles, and the routes that ask for it disappear from the result.
 */
import { StandardLayoutComponent } from '#app/shell/chrome/standard-layout.component';
import { PublicSplashShellComponent } from '#app/shell/splash/public-splash-shell.component';
import type { Pages } from './page-table';

/** The frames, the ways in and the games. The other areas name their pages themselves: see `app.pages.ts`. */
export const builtPages: Pages = {
  StandardLayoutComponent: { component: StandardLayoutComponent },
  PublicSplashShellComponent: { component: PublicSplashShellComponent },
  HomeComponent: {
    // This is the class from the auth folder; the splash folder exports another one of the same
    // name.
    loadComponent: () => import('#app/auth/home/home.component').then((module) => module.HomeComponent),
  },
  authRoutes: { loadChildren: () => import('#app/auth/auth.routes').then((module) => module.authRoutes) },
  gameRoutes: { loadChildren: () => import('#app/play/game.routes').then((module) => module.gameRoutes) },
  MtcPage: { loadComponent: () => import('#app/play/modes/check/mtc.page').then((module) => module.MtcPage) },
  setupPlayRoutes: {
    loadChildren: () => import('#app/play/setup-play.routes').then((module) => module.setupPlayRoutes),
  },
  ManageLayoutComponent: {
    // Without this entry routesOf drops the teacher's frame together with its children, because it
    // tests the page before it looks at them.
    loadComponent: () =>
      import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
  },
  TeacherHomeComponent: {
    loadComponent: () =>
      import('#app/shell/manage/teacher-home.component').then((module) => module.TeacherHomeComponent),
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
