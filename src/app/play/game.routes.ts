import type { Route, Routes } from '@angular/router';
import type { RouteData } from '#app/shell/routes/route-data';
import { openGameGuard } from './hub/open-game.guard';
import { modeRoutes } from './mode.routes';

/** Fetched as soon as the hub shows: pupils play on when the connection breaks. */
const early = (route: Route): Route => ({ ...route, data: { ...route.data, preload: true } satisfies RouteData });

/** The play hub and the games, as they stand below "game" in each role area. */
export const gameRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  {
    path: 'home',
    loadComponent: () => import('./hub/play2.page').then((module) => module.Play2Page),
    children: [
      {
        path: '',
        pathMatch: 'full',
        loadComponent: () => import('./hub/home/play2-home.page').then((module) => module.Play2HomePage),
      },
      early({
        path: 'list/:filter',
        loadComponent: () => import('./hub/list/play2-game-list.page').then((module) => module.Play2GameListPage),
      }),
      early({
        path: ':gameId',
        loadComponent: () => import('./hub/info/play2-game-info.page').then((module) => module.Play2GameInfoPage),
      }),
    ],
  },
  { path: 'play', canActivateChild: [openGameGuard], children: modeRoutes.map(early) },
];
