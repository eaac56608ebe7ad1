import { inject } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type GuardResult } from '@angular/router';
import { slugOf } from '#app/core/config/game-mode-names';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { AppStore } from '#app/core/state/app.store';
import { isOnOwnPage, playedGame } from './played-game';
import { rolePrefix } from './role-prefix';
import { routePaths } from './route-paths';

/** Modes of the multiplication check: the school's daily limit does not hold for them inside the check's own area. */
const checkModes = ['mtc', 'soundcheck'];

/**
 * Keeps a pupil within the minutes that the school allows a day. The hub and its lists stay open, and so does what a
 * teacher has set.
 */
export async function dailyPlayGuard(route: ActivatedRouteSnapshot): Promise<GuardResult> {
  const store = inject(AppStore);
  const dailyPlay = inject(DailyPlayService);
  const router = inject(Router);
  const info = injectAsync(() =>
    import('#app/kit/wellbeing/wellbeing-info.service').then((module) => module.WellbeingInfoService),
  );
  // The guard is asked for each part of the address; only the last one, the game itself, is answered.
  if (!store.isStudent || route.firstChild) return true;

  const game = playedGame(route);
  if (!game || (game.area === 'mtc' && checkModes.includes(game.mode))) return true;

  await dailyPlay.refresh();
  if (!dailyPlay.blocks(slugOf(game.mode))) return true;

  await info()
    .then((service) => service.open())
    .catch((error) => console.warn('The reason could not be shown:', error));
  const hub = game.area === 'mtc' ? 'mtc' : 'game';
  return isOnOwnPage(router, store) ? false : router.parseUrl(`${rolePrefix(store)}/${hub}/home`);
}

/** The time-up page is for pupils whose time is up; staff may look at it with sample figures. */
export async function timeUpGuard(route: ActivatedRouteSnapshot): Promise<GuardResult> {
  const dailyPlay = inject(DailyPlayService);
  const router = inject(Router);
  if (!inject(AppStore).isStudent) {
    if (!route.queryParamMap.has('preview')) return router.parseUrl(routePaths.home);
    dailyPlay.loadSample(Number(route.queryParamMap.get('minutes')) || 90);
    return true;
  }
  const stats = await dailyPlay.refresh();
  const isUp = !!stats?.limit.active && stats.secondsPlayed >= stats.limit.minutes * 60;
  return isUp || router.parseUrl(routePaths.play.root);
}
