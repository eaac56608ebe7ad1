import type { Routes } from '@angular/router';
import { baselineReportRoute } from './baseline-report.route';
import { openGameGuard } from './hub/open-game.guard';
import { hubPage } from './hub-pages';
import { modeRoutes } from './mode.routes';

/** The play hub and the games, as they stand below "game" in each role area. */
export const gameRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  {
    path: 'home',
    data: { preload: true },
    loadComponent: hubPage.frame,
    children: [
      { path: '', pathMatch: 'full', data: { preload: true }, loadComponent: hubPage.home },
      { path: 'list/:filter', loadComponent: hubPage.list },
      { path: ':gameId', loadComponent: hubPage.info },
    ],
  },
  {
    path: 'new-baseline',
    loadComponent: () => import('./modes/gig/baseline-new.component').then((module) => module.BaselineNewComponent),
  },
  baselineReportRoute,
  { ...baselineReportRoute, path: 'manage-baseline/:userId' },
  { path: 'play', canActivateChild: [openGameGuard], children: modeRoutes },
];
