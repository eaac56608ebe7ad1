/*
 * Builds the areas for signed-in users by mounting shared lists of features under one path for
 * each role. The lists are reused as they are, so a change to one reaches each area that contains
 * it. Relative redirects keep users inside their own area. The router takes the first match, which
 * is why the time-up page precedes the pupils' area.
 */
import type { CanActivateFn } from '@angular/router';
import { dailyPlayGuard, timeUpGuard } from '../daily-play.guard';
import { FamilyTutorAdminGuard, LoggedInGuard, ManagerGuard, pupilGuard } from '../route-guards';
import {
  accountRoutes,
  bandsRoutes,
  familyRoutes,
  moreRoutes,
  pupilTournamentRoutes,
  shopRoutes,
} from './feature.routes';
import type { TableRoute } from './page-table';

/**
 * Needs the full match, since an empty path is a prefix of every address. Below "family/child" it
 * leads to "family/child/game".
 */
const homeIsGame: TableRoute = { path: '', pathMatch: 'full', redirectTo: 'game' };
const game: TableRoute = { path: 'game', data: { preloadOnStudentLogin: true }, page: 'gameRoutes' };

/** The addresses under which games were reached before they had a place of their own. */
const gameRedirects: readonly TableRoute[] = [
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

const more: TableRoute = { path: 'more', children: moreRoutes };
const own: readonly TableRoute[] = [
  { path: 'account', children: accountRoutes },
  { path: 'band', page: 'bandRoutes' },
  { path: 'bands', children: bandsRoutes },
  { path: 'shop', children: shopRoutes },
];
/**
 * The teachers' and pupils' areas have these; the adults' pages of families and tutors do not.
 */
const tournaments: readonly TableRoute[] = [
  { path: 'viru', page: 'viruRoutes' },
  { path: 'tournaments', children: pupilTournamentRoutes },
];

/**
 * The order within gameRedirects counts: "play/gig" has to meet its own entry before "play/:mode",
 * which would lead to "game/play/gig" instead of "game/play/baseline".
 */
const homePupilPages = [homeIsGame, game, ...gameRedirects, ...own, ...tournaments];

/**
 * There is no redirect to the game here, because familyRoutes brings a page for the empty path.
 * Tutors get those family pages too; only the orgType of the subscribe form differs.
 */
const adultPages = (orgType: 'family' | 'tutor'): readonly TableRoute[] => [
  more,
  { path: 'subscribe', page: 'SeatPurchaseComponent', data: { orgType } },
  { path: 'renew/:orgId/:userId', page: 'SeatPurchaseRenewalComponent' },
  { path: 'add-seats/:orgId/:userId', page: 'SeatPurchaseAddSeatsComponent' },
  game,
  ...own,
  ...gameRedirects,
  ...familyRoutes,
];

/**
 * If both guards refuse, the router follows the first one's redirect, so a visitor lands on the
 * root and not on "/play".
 */
const area = (path: string, guard: CanActivateFn, children: readonly TableRoute[]): TableRoute => ({
  path,
  page: 'StandardLayoutComponent',
  canActivate: [LoggedInGuard, guard],
  children,
});

/**
 * The second guard repeats the check when the user moves between pages inside the area, where the
 * first does not run again.
 */
const limited = { canActivate: [dailyPlayGuard], canActivateChild: [dailyPlayGuard] };

/** The areas of the signed-in users: each a path with its own guards and its own features, inside the common page frame. */
export const roleAreaRoutes: readonly TableRoute[] = [
  area('school/teacher', ManagerGuard, [homeIsGame, game, ...gameRedirects, more, ...tournaments, ...own]),
  // Before the pupils' area, which would refuse the staff who want to see it.
  area('school/student/time-up', timeUpGuard, [{ path: '', page: 'TimeUpComponent' }]),
  area('school/student', pupilGuard('org'), [
    homeIsGame,
    { ...game, ...limited },
    ...gameRedirects,
    { path: 'mtc', ...limited, page: 'MtcPage', children: [{ path: '', page: 'gameRoutes' }] },
    { path: 'mtcl', redirectTo: 'mtc' },
    ...tournaments,
    ...own,
  ]),
  area('family/parent', FamilyTutorAdminGuard, adultPages('family')),
  area('family/child', pupilGuard('family'), homePupilPages),
  { path: 'family/switch', page: 'FamilyPortalComponent' },
  area('tutor/tutor', FamilyTutorAdminGuard, adultPages('tutor')),
  area('tutor/tutee', pupilGuard('tutor'), homePupilPages),
];
