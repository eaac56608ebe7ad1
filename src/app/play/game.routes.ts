import type { Routes } from '@angular/router';
import { openGameGuard } from './hub/open-game.guard';
import { modeRoutes } from './mode.routes';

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
      {
        path: 'list/:filter',
        loadComponent: () => import('./hub/list/play2-game-list.page').then((module) => module.Play2GameListPage),
      },
      {
        path: ':gameId',
        loadComponent: () => import('./hub/info/play2-game-info.page').then((module) => module.Play2GameInfoPage),
      },
    ],
  },
  { path: 'play', canActivateChild: [openGameGuard], children: modeRoutes },
];
