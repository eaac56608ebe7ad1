import { inject } from '@angular/core';
import { type CanActivateFn, type ResolveFn, Router, type Routes } from '@angular/router';
import { timeout } from 'rxjs';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { unsavedGuard } from '#app/kit/state/unsaved-changes';
import type { RouteData } from '#app/shell/routes/route-data';
import { staffHomeOf } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';
import { hasEventTabs, TabSlugs } from './tournament-tabs';

const patienceMs = 4000;

/**
 * Loads the events before the page opens if the address names the tab of one, or the page couldn't open there.
 * Otherwise the page loads them itself.
 */
const customCompetitions: ResolveFn<ViruEvent[] | undefined> = ({ queryParamMap }) => {
  const store = inject(AppStore);
  const slug = queryParamMap.get('t');
  if (!slug || Object.values<string>(TabSlugs).includes(slug) || !store.org || !hasEventTabs(store)) return undefined;
  return answerOf(inject(ViruApi).customCompetitions(store.org.id).pipe(timeout(patienceMs))).catch(() => undefined);
};

const inTeachersMenu = { menuOf: { teacher: 1 } } satisfies RouteData;

const page = {
  title: 'pageTitle.tournaments',
  data: inTeachersMenu,
  loadComponent: () => import('./tournaments-page.component').then((module) => module.TournamentsPageComponent),
  resolve: { customCompetitions },
  canDeactivate: [unsavedGuard],
};

/** Lets only users of a school in; other adults are sent to their first page. */
const SchoolOrgGuard: CanActivateFn = () => {
  const store = inject(AppStore);
  if (store.org?.type === OrgKind.School) return true;
  const { family, tutor } = routePaths;
  return inject(Router).parseUrl(store.isFamily ? family.manage : store.isTutor ? tutor.manage : staffHomeOf(store));
};

const builder = {
  data: inTeachersMenu,
  loadComponent: () =>
    import('#app/competitions/builder/competition-builder.page').then((module) => module.CompetitionBuilderPage),
  canActivate: [SchoolOrgGuard],
  canDeactivate: [unsavedGuard],
};

/** The page of tournaments for teachers of schools and trusts. */
export const routes: Routes = [
  { path: `${TabSlugs.battles}/builder`, title: 'pageTitle.newBattle', ...builder },
  { path: `${TabSlugs.battles}/builder/:id`, title: 'pageTitle.editBattle', ...builder },
  { path: '', ...page },
  // The page doesn't read `type`: the query's `t` names its tab.
  { path: ':type', ...page },
  { path: ':type/:tab', ...page },
];
