import type { Routes } from '@angular/router';
import { PublicHomeGuard } from '#app/shell/routes/route-guards';
import { authLoginMatcher } from './auth-login-matcher';
import { CogwickHostGuard } from './cogwick-host.guard';

const login = () => import('./login/login.component').then((module) => module.LoginComponent);

/** Every way in. Links in e-mails, outside sign-ins and other sites use these addresses with "/auth" before them. */
export const authRoutes: Routes = [
  { path: 'success', pathMatch: 'full', redirectTo: '/play' },
  { path: 'logout', pathMatch: 'full', redirectTo: '/' },
  { path: 'reset-password', pathMatch: 'full', canActivate: [PublicHomeGuard], loadComponent: login },
  { matcher: authLoginMatcher, canActivate: [PublicHomeGuard, CogwickHostGuard], loadComponent: login },
];
