import type { Routes } from '@angular/router';

const dual = () => import('#app/play/modes/vorlslam/dual.component').then((module) => module.DualComponent);
const arena = () => import('#app/play/modes/arena/arena.component').then((module) => module.ArenaComponent);
const mtc = () => import('#app/play/modes/check/mtc.component').then((module) => module.MtcComponent);

/** The pages of the game modes, below "play" in the game area. `namesOfMode` gives the first segment of a mode's path. */
export const modeRoutes: Routes = [
  {
    path: 'garage',
    loadComponent: () => import('#app/play/modes/garage/garage.component').then((module) => module.GarageComponent),
  },
  {
    path: 'studio',
    loadComponent: () => import('#app/play/modes/studio/studio.component').then((module) => module.StudioComponent),
  },
  {
    path: 'jamming',
    loadComponent: () => import('#app/play/modes/jamming/jammin.component').then((module) => module.JamminComponent),
  },
  {
    path: 'baseline',
    loadComponent: () => import('#app/play/modes/gig/baseline.component').then((module) => module.BaselineComponent),
  },
  {
    path: 'festival',
    loadComponent: () =>
      import('#app/play/modes/festival/festival.component').then((module) => module.FestivalComponent),
  },
  { path: 'arena', loadComponent: arena },
  { path: 'arena/:type', loadComponent: arena },
  {
    path: 'spectate/:mode/:stageTs',
    loadComponent: () =>
      import('#app/play/modes/spectate/view-multiplayer.component').then((module) => module.ViewMultiplayerComponent),
  },
  {
    path: 'soundcheck',
    loadComponent: () =>
      import('#app/play/modes/soundcheck/soundcheck.component').then((module) => module.SoundcheckComponent),
  },
  { path: 'mtc', loadComponent: mtc },
  { path: 'mtc/:type', loadComponent: mtc },
  {
    path: 'vorlslam',
    children: [
      { path: 'new/:studentId', loadComponent: dual },
      { path: ':id', loadComponent: dual },
    ],
  },
];
