import type { Route, Routes } from '@angular/router';
import type { PlayGameId } from '#app/play/hub/data/play-config';

const dual = () => import('#app/play/modes/vorlslam/dual.component').then((module) => module.DualComponent);
const arena = () => import('#app/play/modes/arena/arena.component').then((module) => module.ArenaComponent);
const mtc = () => import('#app/play/modes/check/mtc.component').then((module) => module.MtcComponent);

/** The first page of each game; `namesOfMode` gives the first segment of its path. */
const gamePages: Record<PlayGameId, Route> = {
  garage: {
    path: 'garage',
    loadComponent: () => import('#app/play/modes/garage/garage.component').then((module) => module.GarageComponent),
  },
  studio: {
    path: 'studio',
    loadComponent: () => import('#app/play/modes/studio/studio.component').then((module) => module.StudioComponent),
  },
  jamming: {
    path: 'jamming',
    loadComponent: () => import('#app/play/modes/jamming/jammin.component').then((module) => module.JamminComponent),
  },
  gig: {
    path: 'baseline',
    loadComponent: () => import('#app/play/modes/gig/baseline.component').then((module) => module.BaselineComponent),
  },
  festival: {
    path: 'festival',
    loadComponent: () =>
      import('#app/play/modes/festival/festival.component').then((module) => module.FestivalComponent),
  },
  arena: { path: 'arena', loadComponent: arena },
  soundcheck: {
    path: 'soundcheck',
    loadComponent: () =>
      import('#app/play/modes/soundcheck/soundcheck.component').then((module) => module.SoundcheckComponent),
  },
  vorlslam: {
    path: 'vorlslam',
    children: [
      { path: 'new/:studentId', loadComponent: dual },
      { path: ':id', loadComponent: dual },
    ],
  },
};

/** The pages of the game modes, below "play" in the game area. */
export const modeRoutes: Routes = [
  ...Object.values(gamePages),
  { path: 'arena/:type', loadComponent: arena },
  {
    path: 'spectate/:mode/:stageTs',
    loadComponent: () =>
      import('#app/play/modes/spectate/view-multiplayer.component').then((module) => module.ViewMultiplayerComponent),
  },
  { path: 'mtc', loadComponent: mtc },
  { path: 'mtc/:type', loadComponent: mtc },
];
