import type { Routes } from '@angular/router';
import { baselineReportRoute } from './baseline-report.route';
import { dailyPlayGuard } from '#app/shell/routes/daily-play.guard';
import { openGameGuard } from './hub/open-game.guard';
import { hubPage } from './hub-pages';
import { gameTitle, listTitle } from './hub-titles';
import { modeRoutes } from './mode.routes';

/** The hub and the games below "/setup/play", for old links: outside the frame of the role areas. */
export const setupPlayRoutes: Routes = [
  baselineReportRoute,
  {
    path: '',
    title: 'pageTitle.play',
    loadComponent: hubPage.frame,
    children: [
      { path: '', pathMatch: 'full', loadComponent: hubPage.home },
      { path: ':filter', title: listTitle, loadComponent: hubPage.list },
      { path: ':filter/:gameId', title: gameTitle, loadComponent: hubPage.info },
    ],
  },
  { path: '', canActivateChild: [dailyPlayGuard, openGameGuard], children: modeRoutes },
];
