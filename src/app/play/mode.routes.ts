import type { Route, Routes } from '@angular/router';
import type { PlayGameId } from '#app/play/hub/data/play-config';

const dual = () => import('#app/play/modes/vorlslam/dual.component').then((module) => module.DualComponent);
const arena = () => import('#app/play/modes/arena/arena.component').then((module) => module.ArenaComponent);
const mtc = () => import('#app/play/modes/check/mtc.component').then((module) => module.MtcComponent);

/** The first page of each game; `namesOfMode` gives the first segment of its path. */
const gamePages: Record<PlayGameId, Route> = {
  garage: {
    path: 'garage',
    title: 'PLAY.gameModeTitle.garage',
    loadComponent: () => import('#app/play/modes/garage/garage.component').then((module) => module.GarageComponent),
  },
  studio: {
    path: 'studio',
    title: 'PLAY.gameModeTitle.studio',
    loadComponent: () => import('#app/play/modes/studio/studio.component').then((module) => module.StudioComponent),
  },
  jamming: {
    path: 'jamming',
    title: 'PLAY.gameModeTitle.jammin',
    loadComponent: () => import('#app/play/modes/jamming/jammin.component').then((module) => module.JamminComponent),
  },
  gig: {
    path: 'baseline',
    title: 'PLAY.gameModeTitle.gig',
    loadComponent: () => import('#app/play/modes/gig/baseline.component').then((module) => module.BaselineComponent),
  },
  festival: {
    path: 'festival',
    title: 'PLAY.gameModeTitle.festival',
    loadComponent: () =>
      import('#app/play/modes/festival/festival.component').then((module) => module.FestivalComponent),
  },
  arena: { path: 'arena', title: 'PLAY.gameModeTitle.arena', loadComponent: arena },
  soundcheck: {
    path: 'soundcheck',
    title: 'PLAY.gameModeTitle.soundcheck',
    loadComponent: () =>
      import('#app/play/modes/soundcheck/soundcheck.component').then((module) => module.SoundcheckComponent),
  },
  vorlslam: {
    path: 'vorlslam',
    title: 'PLAY.gameModeTitle.vorlslam',
    children: [
      { path: 'new/:studentId', loadComponent: dual },
      { path: ':id', loadComponent: dual },
    ],
  },
};

/** The pages of the game modes, below "play" in the game area. */
export const modeRoutes: Routes = [
  ...Object.values(gamePages),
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
