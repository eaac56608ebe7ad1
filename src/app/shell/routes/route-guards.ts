import { inject } from '@angular/core';
import { Router, type CanActivateFn, type UrlTree } from '@angular/router';
import { isSetUp } from '#app/core/session/account/build-records';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { signInAndReturn } from './legacy-path-matcher';
import { rolePrefix, staffHomeOf } from './role-prefix';
import { routePaths } from './route-paths';

/** A guard that lets in users for whom the rule holds, and sends everybody else to the address. */
const admit =
  (rule: (store: AppStore) => boolean, elsewhere: string): CanActivateFn =>
  () =>
    rule(inject(AppStore)) || inject(Router).parseUrl(elsewhere);

export const LoggedInGuard = admit((store) => store.isLoggedIn, routePaths.root);

/**
 * Lets pupils into the area of their own kind of organisation only: a school's daily limit holds only in the school's.
 */
export const pupilGuard = (orgType: 'org' | 'family' | 'tutor') =>
  admit((store) => store.isStudent && (store.orgType ?? 'org') === orgType, routePaths.play.root);

export const LearnerGuard = admit((store) => store.isStudent, routePaths.root);

export const ManagerGuard = admit((store) => store.isManager || store.isAdmin, routePaths.play.root);

/** Lets in the service's own staff only. */
export const AdminGuard = admit((store) => store.isAdmin, routePaths.play.root);

/**
 * Lets in the adults of a family or tutor account, and the service's staff. The account's flags hold for its pupils,
 * too.
 */
export const FamilyTutorAdminGuard = admit(
  (store) => ((store.isFamily || store.isTutor) && !store.isStudent) || store.isAdmin,
  routePaths.play.root,
);

/** Makes a visitor sign in first and then come back; a family and a tutor each have a renewal page of their own. */
export const renewalGuard =
  (orgType: 'family' | 'tutor'): CanActivateFn =>
  (route, state) => {
    const store = inject(AppStore);
    if (!store.isLoggedIn) return signInAndReturn(inject(Router), state.url);
    const own = store.isTutor ? 'tutor' : 'family';
    if (own !== orgType && !store.isAdmin) return inject(Router).parseUrl(`/public/register/${own}/extend`);
    return FamilyTutorAdminGuard(route, state);
  };

/** Lets families and tutors in; schools and trusts have overviews in its place. */
export const billingGuard: CanActivateFn = () => {
  const { isFamily, isTutor, org } = inject(AppStore);
  const { subscriptionsOverview, subscriptionsTrust } = routePaths.teacher.manage;
  return (
    isFamily ||
    isTutor ||
    inject(Router).parseUrl(org?.type === OrgKind.Trust ? subscriptionsTrust : subscriptionsOverview)
  );
};

/** Lets visitors in. Whoever is signed in goes to the own home, or back to an unfinished set-up. */
export const PublicHomeGuard: CanActivateFn = (): boolean | UrlTree => {
  const store = inject(AppStore);
  const router = inject(Router);
  if (!store.isLoggedIn || rolePrefix(store) === '/public') return true;
  if (!store.offline && !isSetUp(store)) return router.parseUrl(routePaths.setup);
  if (!store.showAdminInterface) return router.parseUrl(routePaths.play.root);
  return router.parseUrl(staffHomeOf(store));
};

/** Lets those in who have no persona name yet: the others have nothing to do in that step of the set-up. */
export const vorlnameStepGuard: CanActivateFn = () =>
  !inject(AppStore).user?.vorlname || inject(Router).parseUrl(routePaths.root);
