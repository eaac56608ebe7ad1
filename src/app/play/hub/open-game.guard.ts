import { inject } from '@angular/core';
import { type CanActivateChildFn, Router } from '@angular/router';
import { Play2Service } from './data/play2.service';
import { GigGameGuard } from './gig-game.guard';
import { hubHome } from './hub-home';
import { slugOf } from '#app/core/config/game-mode-names';
import { AppStore } from '#app/core/state/app.store';

/**
 * Lets into a game only when the hub would offer it: an address typed in, or an old link, leads to the game's page in
 * the hub, which says why. The practice of the national check has its own rules.
 */
export const openGameGuard: CanActivateChildFn = async (_route, { url }) => {
  const [, area, word] = /\/(game|mtc)\/play\/([^/?#]*)/.exec(url) ?? [];
  if (!word || word.startsWith('mtc') || (area === 'mtc' && word === 'soundcheck')) return true;
  const play2Service = inject(Play2Service);
  const gigGuard = inject(GigGameGuard);
  const router = inject(Router);
  const home = hubHome(inject(AppStore));

  await play2Service.ensureSessions();
  const id = slugOf(word);
  if (!play2Service.isOpen(id)) return router.parseUrl(`${home}/${id}`);
  if (id !== 'gig' || (await gigGuard.canPlayGigGame())) return true;
  return router.navigated ? false : router.parseUrl(`${home}/gig`);
};
