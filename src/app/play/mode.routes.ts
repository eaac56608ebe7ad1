/*
 * Builds the route table of the game modes, with each page's code loaded only when its route is
 * opened. The pages are keyed by game id, and their addresses and titles are added from the
 * configured names when the table is built. Routes that don't stand for a game's first page follow
 * as fixed entries.
 */
import type { Route, Routes } from '@angular/router';
import { namesOfMode } from '#app/core/config/game-mode-names';
import type { PlayGameId } from '#app/play/hub/data/play-config';

/**
 * This loader and the two below are named because two routes share each of them; pages with a
 * single route import theirs in place.
 */
const dual = () => import('#app/play/modes/vorlslam/dual.component').then((module) => module.DualComponent);
const arena = () => import('#app/play/modes/arena/arena.component').then((module) => module.ArenaComponent);
const mtc = () => import('#app/play/modes/check/mtc.component').then((module) => module.MtcComponent);

/** The first page of each game. */
const gamePages: Record<PlayGameId, Omit<Route, 'path' | 'title'>> = {
  garage: {
    // The record's type asks for an entry for each `PlayGameId`, so a new id without a page here
    // doesn't compile.
    loadComponent: () => import('#app/play/modes/garage/garage.component').then((module) => module.GarageComponent),
  },
  studio: {
    loadComponent: () => import('#app/play/modes/studio/studio.component').then((module) => module.StudioComponent),
  },
  jamming: {
    loadComponent: () => import('#app/play/modes/jamming/jammin.component').then((module) => module.JamminComponent),
  },
  gig: {
    // The key stays the game's id, even where the module has another name, as here and for
    // "jamming".
    loadComponent: () => import('#app/play/modes/gig/baseline.component').then((module) => module.BaselineComponent),
  },
  festival: {
    loadComponent: () =>
      import('#app/play/modes/festival/festival.component').then((module) => module.FestivalComponent),
  },
  arena: { loadComponent: arena },
  soundcheck: {
    loadComponent: () =>
      import('#app/play/modes/soundcheck/soundcheck.component').then((module) => module.SoundcheckComponent),
  },
  vorlslam: {
    children: [
      // One opponent's id, or those of several with commas between them.
      { path: 'new/:studentId', loadComponent: dual },
      { path: ':id', loadComponent: dual },
    ],
  },
};

/** The pages of the game modes, below "play" in the game area. */
export const modeRoutes: Routes = [
  ...Object.entries(gamePages).map(([slug, page]) => {
    // `Object.entries` widens the keys to string, hence the cast. The id itself reaches neither
    // path nor title: `address` goes into the one and `text` into the other.
    const { address, text } = namesOfMode(slug as PlayGameId);
    return { ...page, path: address, title: `PLAY.gameModeTitle.${text}` };
  }),
  // The page doesn't read the type, and no page links here.
  { path: 'arena/:type', title: 'PLAY.gameModeTitle.arena', loadComponent: arena },
  {
    path: 'spectate/:mode/:stageTs',
    title: 'pageTitle.spectate',
    loadComponent: () =>
      import('#app/play/modes/spectate/view-multiplayer.component').then((module) => module.ViewMultiplayerComponent),
  },
  { path: 'mtc', title: 'pageTitle.check', loadComponent: mtc },
  { path: 'mtc/:type', title: 'pageTitle.check', loadComponent: mtc },
];
