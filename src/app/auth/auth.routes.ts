import type { Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';
import { PublicHomeGuard } from '#app/shell/routes/route-guards';
import { authLoginMatcher } from './auth-login-matcher';
import { CogwickHostGuard } from './cogwick-host.guard';

const login = () => import('./login/login.component').then((module) => module.LoginComponent);
const landing = () => import('./landing/auth-page.component').then((module) => module.AuthPageComponent);

/** Every way in. Links in e-mails, outside sign-ins and other sites use these addresses with "/auth" before them. */
export const authRoutes: Routes = [
  { path: 'success', pathMatch: 'full', redirectTo: '/play' },
  { path: 'logout', pathMatch: 'full', redirectTo: '/' },
  { path: 'key/:resetKey', title: 'pageTitle.signIn', pathMatch: 'full', loadComponent: landing },
  {
    // The sign-in page asks here for the e-mail address to which a new link goes.
    path: 'reset-password',
    title: 'pageTitle.resetPassword',
    pathMatch: 'full',
    canActivate: [PublicHomeGuard],
    loadComponent: login,
  },
  { path: 'jwt/:jwttoken', title: 'pageTitle.signIn', pathMatch: 'full', loadComponent: landing },
  { path: 'jwt/:jwttoken/page/:embedPage', title: 'pageTitle.signIn', loadComponent: landing },
  { path: 'oauth', title: 'pageTitle.signIn', pathMatch: 'full', loadComponent: landing },
  {
    path: 'oauth/:service',
    title: 'pageTitle.signIn',
    pathMatch: 'full',
    loadComponent: () => import('./outside/oauth-page.component').then((module) => module.OAuthPageComponent),
  },
  {
    matcher: authLoginMatcher,
    title: 'pageTitle.signIn',
    // Fetched ahead, as most who see the start page sign in next.
    data: { preload: true } satisfies RouteData,
    canActivate: [PublicHomeGuard, CogwickHostGuard],
    loadComponent: login,
  },
];
