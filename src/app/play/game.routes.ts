/*
 * Routes for the play hub and the games behind it. Opening "home" starts loading the icons and
 * pictures before the hub's own code has arrived, and the hub's pages then open as children inside
 * its frame. The modes below "play" all pass openGameGuard first. The teachers' report is listed
 * twice from one route object, so the address with a user id keeps the same guard, title and page.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { baselineReportRoute } from './baseline-report.route';
import { openGameGuard } from './hub/open-game.guard';
import { hubPage } from './hub-pages';
import { gameTitle, listTitle } from './hub-titles';
import { modeRoutes } from './mode.routes';

/** The hub with its pictures, fetched while a pupil still types the password. */
const hub = () => {
  // inject works here because the router calls loadComponent in an injection context, so both
  // calls must stay ahead of anything asynchronous.
  inject(IconService).preload(['play_game', 'shop', 'battle-guitars', 'bands', 'cookie']);
  const assets = inject(AssetUrlService);
  // Setting src is enough to make the browser fetch a picture, though the element is never
  // attached.
  for (const name of ['single-player', 'multiplayer']) new Image().src = assets.of(`/assets/play2/${name}-icon.png`);
  return hubPage.frame();
};

/** The play hub and the games, as they stand below "game" in each role area. */
export const gameRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'home' },
  {
    path: 'home',
    title: 'pageTitle.play',
    data: { preload: true },
    loadComponent: hub,
    children: [
      { path: '', pathMatch: 'full', data: { preload: true }, loadComponent: hubPage.home },
      { path: 'list/:filter', title: listTitle, loadComponent: hubPage.list },
      { path: ':gameId', title: gameTitle, loadComponent: hubPage.info },
    ],
  },
  {
    path: 'new-baseline',
    title: 'pageTitle.newGig',
    loadComponent: () => import('./modes/gig/baseline-new.component').then((module) => module.BaselineNewComponent),
  },
  baselineReportRoute,
  { ...baselineReportRoute, path: 'manage-baseline/:userId' },
  { path: 'play', canActivateChild: [openGameGuard], children: modeRoutes },
];
