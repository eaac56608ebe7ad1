import { inject } from '@angular/core';
import { type CanActivateChildFn, Router } from '@angular/router';
import { Play2Service } from './data/play2.service';
import { GigGameGuard } from './gig-game.guard';
import { hubHome } from './hub-home';
import { slugOf } from '#app/core/config/game-mode-names';
import { AppStore } from '#app/core/state/app.store';
import { isOnOwnPage, playedGame } from '#app/shell/routes/played-game';

/**
 * Lets into a game only when the hub would offer it: an address typed in, or an old link, leads to the game's page in
 * the hub, which says why. The practice of the national check has its own rules.
 */
export const openGameGuard: CanActivateChildFn = async (route) => {
  const game = playedGame(route);
  if (!game || game.mode.startsWith('mtc') || (game.area === 'mtc' && game.mode === 'soundcheck')) return true;
  const play2Service = inject(Play2Service);
  const gigGuard = inject(GigGameGuard);
  const router = inject(Router);
  const store = inject(AppStore);
  const home = hubHome(store);

  await play2Service.ensureSessions();
  const id = slugOf(game.mode);
  if (!play2Service.isOpen(id)) return router.parseUrl(`${home}/${id}`);
  if (id !== 'gig' || (await gigGuard.canPlayGigGame())) return true;
  // A pupil who pressed something stays on that page. An address that was opened anew needs another page to show.
  return isOnOwnPage(router, store) ? false : router.parseUrl(`${home}/gig`);
};
