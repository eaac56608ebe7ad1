/*
 * Builds the frames of teachers, pupils, parents and tutors from shared lists of routes. `area`
 * puts the guards and the layout around a list, and redirects in the lists are relative, so the
 * same entry works below each area's path. Within an area the first match holds, as it does among
 * the areas. Only the games of the school's pupils carry the guard of the daily limit.
 */
import type { CanActivateFn, Route, Routes } from '@angular/router';
import { billingRoute, laterPurchases, seatPurchase } from '#app/commerce/commerce.routes';
import { pupilBattles } from '#app/competitions/competitions.routes';
import { familyPortal, familyRoutes, helpRoute } from '#app/family/family.routes';
import { downloadsRoute } from '#app/school/school.routes';
import { accountRoute, timeUpRoute } from '#app/settings/settings.routes';
import { StandardLayoutComponent } from '#app/shell/chrome/standard-layout.component';
import { dailyPlayGuard, timeUpGuard } from '#app/shell/routes/daily-play.guard';
import type { RouteData } from '#app/shell/routes/route-data';
import { FamilyTutorAdminGuard, LoggedInGuard, ManagerGuard, pupilGuard } from '#app/shell/routes/route-guards';
import { shopRoutes } from '#app/shop/shop.routes';
import { pupilTournament } from '#app/tournaments/tournaments.routes';

/**
 * A function, so nothing is loaded until the router asks. The games and the "mtc" page share it.
 */
const gameRoutes = () => import('#app/play/game.routes').then((module) => module.gameRoutes);
/**
 * The full match is needed: an empty path is a prefix of every address, so each one would be
 * redirected.
 */
const homeIsGame: Route = { path: '', pathMatch: 'full', redirectTo: 'game' };
const game: Route = {
  path: 'game',
  data: { preloadOnStudentLogin: true, menuOf: { parent: 1, tutor: 1 } } satisfies RouteData,
  loadChildren: gameRoutes,
};

/** Addresses under which games were reached before they had a place of their own. */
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

/**
 * "more" alone opens the downloads, and the old "more/subscriptions" opens the billing page.
 */
const more: Route = {
  path: 'more',
  children: [
    billingRoute,
    { path: 'subscriptions', pathMatch: 'full', redirectTo: 'billing' },
    downloadsRoute,
    helpRoute,
    { path: '', pathMatch: 'full', redirectTo: 'downloads' },
  ],
};
const own: Routes = [...shopRoutes, accountRoute];
/**
 * Teachers and all pupils get these; `adultPages` leaves them out.
 */
const tournaments: Routes = [
  { path: 'viru', loadChildren: () => import('#app/events/viru.routes').then((module) => module.viruRoutes) },
  pupilBattles,
  pupilTournament,
];

/**
 * For pupils of families and tutors. `game` stands here without `limited`, unlike in
 * "school/student".
 */
const homePupilPages = [homeIsGame, game, ...gameRedirects, ...own, ...tournaments];

/**
 * `homeIsGame` is missing on purpose of the address: "family/parent" stays where it is, so its
 * page has to come from one of the lists spread in here.
 */
const adultPages = (orgType: 'family' | 'tutor'): Routes => [
  more,
  seatPurchase('subscribe', orgType),
  ...laterPurchases,
  game,
  ...own,
  ...gameRedirects,
  ...familyRoutes,
];

/**
 * The order of the guards counts: if both refuse, the router follows the earlier one, so a visitor
 * is sent to sign in before any role is looked at.
 */
const area = (path: string, guard: CanActivateFn, children: Routes): Route => ({
  path,
  component: StandardLayoutComponent,
  canActivate: [LoggedInGuard, guard],
  children,
});

/**
 * Both are needed. `canActivate` asks on entering the route, but not again while it stays open;
 * `canActivateChild` asks when the pupil moves on from the hub to a game below it.
 */
const limited = { canActivate: [dailyPlayGuard], canActivateChild: [dailyPlayGuard] };

/**
 * The areas of the signed-in users: each a path with its own guards and its own features, inside the common page frame.
 */
export const roleAreaRoutes: Routes = [
  area('school/teacher', ManagerGuard, [homeIsGame, game, ...gameRedirects, more, ...tournaments, ...own]),
  // Stands before the pupils' area, which would refuse the staff who want to see it.
  area('school/student/time-up', timeUpGuard, [timeUpRoute]),
  area('school/student', pupilGuard('org'), [
    homeIsGame,
    { ...game, ...limited },
    ...gameRedirects,
    {
      path: 'mtc',
      ...limited,
      // The page stays around the same games that "game" has, which gives them a second set of
      // addresses, such as "mtc/home" and "mtc/play/garage".
      loadComponent: () => import('#app/play/modes/check/mtc.page').then((module) => module.MtcPage),
      children: [{ path: '', loadChildren: gameRoutes }],
    },
    { path: 'mtcl', redirectTo: 'mtc' },
    ...tournaments,
    ...own,
  ]),
  area('family/parent', FamilyTutorAdminGuard, adultPages('family')),
  area('family/child', pupilGuard('family'), homePupilPages),
  { ...familyPortal, path: 'family/switch' },
  area('tutor/tutor', FamilyTutorAdminGuard, adultPages('tutor')),
  area('tutor/tutee', pupilGuard('tutor'), homePupilPages),
];
