import type { CanActivateFn, LoadChildren, Route, Routes } from '@angular/router';
import { dailyPlayGuard } from './daily-play.guard';
import { FamilyTutorAdminGuard, LoggedInGuard, ManagerGuard, pupilGuard } from './route-guards';
import type { RouteData } from './route-data';

/** Tables of the features that are built, by their segment in the areas. */
export type Features = Partial<
  Record<
    | 'admin'
    | 'auth'
    | 'game'
    | 'more'
    | 'viru'
    | 'tournaments'
    | 'account'
    | 'band'
    | 'bands'
    | 'shop'
    | 'mtc'
    | 'family',
    LoadChildren
  >
>;

/** The addresses under which games were reached before they had a place of their own. */
const gameRedirects: Routes = [
  { path: 'gamel/play/gig', redirectTo: 'game/play/baseline' },
  { path: 'gamel/play/manage-baseline', redirectTo: 'game/manage-baseline' },
  { path: 'gamel/play/new-baseline', redirectTo: 'game/new-baseline' },
  { path: 'gamel', redirectTo: 'game' },
  { path: 'play/gig', redirectTo: 'game/play/baseline' },
  { path: 'play/baseline', redirectTo: 'game/play/baseline' },
  { path: 'play/manage-baseline', redirectTo: 'game/manage-baseline' },
  { path: 'play/new-baseline', redirectTo: 'game/new-baseline' },
  { path: 'play', pathMatch: 'full', redirectTo: 'game' },
  { path: 'play/:mode', redirectTo: 'game/play/:mode' },
];

const homeIsGame: Route = { path: '', pathMatch: 'full', redirectTo: 'game' };

/**
 * The areas of the signed-in users: each a path with its own guards and its own features, inside the common page frame.
 * A feature appears in its areas, and in the menus, once its table is in the record.
 */
export function roleAreaRoutes(features: Features, layout: Pick<Route, 'component' | 'loadComponent'>): Routes {
  if (!features.game) return [];
  const mount = (...names: (keyof Features)[]): Routes =>
    names.flatMap((path) => (features[path] ? [{ path, loadChildren: features[path] }] : []));
  const area = (path: string, guard: CanActivateFn, children: Routes): Route => ({
    path,
    ...layout,
    canActivate: [LoggedInGuard, guard],
    children,
  });

  const game: Route = {
    path: 'game',
    data: { preloadOnStudentLogin: true } satisfies RouteData,
    loadChildren: features.game,
  };
  const limited = { canActivate: [dailyPlayGuard], canActivateChild: [dailyPlayGuard] };
  const homePupilPages = [
    homeIsGame,
    game,
    ...gameRedirects,
    ...mount('account', 'band', 'bands', 'shop', 'viru', 'tournaments'),
  ];
  const adultPages = [
    ...mount('more'),
    game,
    ...mount('account', 'band', 'bands', 'shop'),
    ...gameRedirects,
    features.family ? { path: '', loadChildren: features.family } : homeIsGame,
  ];

  return [
    area('school/teacher', ManagerGuard, [
      homeIsGame,
      game,
      ...gameRedirects,
      ...mount('more', 'viru', 'tournaments', 'account', 'band', 'bands', 'shop'),
    ]),
    area('school/student', pupilGuard('org'), [
      homeIsGame,
      { ...game, ...limited },
      ...gameRedirects,
      ...mount('mtc').map((route) => ({ ...route, ...limited })),
      { path: 'mtcl', redirectTo: 'mtc' },
      ...mount('viru', 'tournaments', 'account', 'band', 'bands', 'shop'),
    ]),
    area('family/parent', FamilyTutorAdminGuard, adultPages),
    area('family/child', pupilGuard('family'), homePupilPages),
    area('tutor/tutor', FamilyTutorAdminGuard, adultPages),
    area('tutor/tutee', pupilGuard('tutor'), homePupilPages),
  ];
}
