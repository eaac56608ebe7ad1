import { inject } from '@angular/core';
import type { ResolveFn, Routes } from '@angular/router';
import { timeout } from 'rxjs';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { answerOf } from '#app/core/net/clients/answer-of';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { hasEventTabs, TabSlugs } from './tournament-tabs';

const patienceMs = 4000;

/** A link to an event's tab waits for the events, so that it opens there. Else the page asks for them itself. */
const customCompetitions: ResolveFn<ViruEvent[] | undefined> = ({ queryParamMap }) => {
  const store = inject(AppStore);
  const slug = queryParamMap.get('t');
  if (!slug || Object.values<string>(TabSlugs).includes(slug) || !store.org || !hasEventTabs(store)) return undefined;
  return answerOf(inject(ViruApi).customCompetitions(store.org.id).pipe(timeout(patienceMs))).catch(() => undefined);
};

const page = {
  loadComponent: () => import('./tournaments-page.component').then((module) => module.TournamentsPageComponent),
  resolve: { customCompetitions },
};

/** The teachers' tournaments, for schools and for trusts. */
export const routes: Routes = [
  { path: '', ...page },
  { path: ':type', ...page },
  { path: ':type/:tab', ...page },
];
