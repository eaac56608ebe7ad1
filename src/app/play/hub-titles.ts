import type { ResolveFn } from '@angular/router';
import { type GameSlug, namesOfMode } from '#app/core/config/game-mode-names';
import { playGameIds } from './hub/data/play-config';

/** The hub's page of one game has the game's name as its title. */
export const gameTitle: ResolveFn<string> = ({ paramMap }) => {
  const id = paramMap.get('gameId') as GameSlug;
  return (playGameIds as readonly string[]).includes(id)
    ? `PLAY.gameModeTitle.${namesOfMode(id).text}`
    : 'pageTitle.play';
};

export const listTitle: ResolveFn<string> = ({ paramMap }) =>
  paramMap.get('filter') === 'multi' ? 'pageTitle.multiplayer' : 'pageTitle.singlePlayer';
