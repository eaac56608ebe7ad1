import { inject, Service } from '@angular/core';
import { type PreloadingStrategy, type Route } from '@angular/router';
import { EMPTY, type Observable } from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import type { RouteData } from './route-data';

/** Fetches the pages that a user needs first while the password is still being typed. */
@Service()
export class FeaturePreloadStrategy implements PreloadingStrategy {
  private readonly auth = inject(AuthService);
  private readonly store = inject(AppStore);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    // A browser remembers a script that it could not fetch, and refuses it until the page is reloaded.
    if (this.store.offline) return EMPTY;
    const data = route.data as RouteData | undefined;
    if (data?.preloadOnStudentLogin) this.auth.studentLoginTasks$.next(load);
    if (data?.preloadOnTeacherLogin) this.auth.teacherLoginTasks$.next(load);
    return data?.preload ? load() : EMPTY;
  }
}
