import type { ActivatedRouteSnapshot, Router } from '@angular/router';
import type { AppStore } from '#app/core/state/app.store';
import { rolePrefix } from './role-prefix';

/** Parts of an address below which games lie, before "play". */
const areas = ['game', 'mtc', 'setup'];

/**
 * The game that a route leads into, as its address names it, and the area that it lies in. The text of the address won't
 * do: parameters may have been typed between its parts.
 */
export function playedGame(route: ActivatedRouteSnapshot): { area: string; mode: string } | undefined {
  const parts = route.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  const place = parts.findIndex((part, index) => part === 'play' && areas.includes(parts[index - 1]));
  const mode = parts[place + 1];
  return place < 0 || !mode ? undefined : { area: parts[place - 1], mode };
}

/** Whether the user is on one of the own pages, and so can stay there when a game is refused. */
export const isOnOwnPage = (router: Router, store: AppStore): boolean =>
  router.navigated && router.url.startsWith(`${rolePrefix(store)}/`);
