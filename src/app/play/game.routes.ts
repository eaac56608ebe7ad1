import type { Route, Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';
import { openGameGuard } from './hub/open-game.guard';
import { hubPage } from './hub-pages';
import { modeRoutes } from './mode.routes';

/** Fetched as soon as the hub shows: pupils play on when the connection breaks. */
const early = (route: Route): Route => ({ ...route, data: { ...route.data, preload: true } satisfies RouteData });

/** The play hub and the games, as they stand below "game" in each role area. */
export const gameRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  {
    path: 'home',
    loadComponent: hubPage.frame,
    children: [
      { path: '', pathMatch: 'full', loadComponent: hubPage.home },
      early({ path: 'list/:filter', loadComponent: hubPage.list }),
      early({ path: ':gameId', loadComponent: hubPage.info }),
    ],
  },
  {
    path: 'new-baseline',
    loadComponent: () => import('./modes/gig/baseline-new.component').then((module) => module.BaselineNewComponent),
  },
  { path: 'play', canActivateChild: [openGameGuard], children: modeRoutes.map(early) },
];
