import { inject, Service } from '@angular/core';
import { type PreloadingStrategy, type Route } from '@angular/router';
import { EMPTY, type Observable } from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import type { RouteData } from './route-data';

/** Fetches what a user needs first while that user is still typing the password. */
@Service()
export class FeaturePreloadStrategy implements PreloadingStrategy {
  private readonly auth = inject(AuthService);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    const data = route.data as RouteData | undefined;
    if (data?.preloadOnStudentLogin) this.auth.studentLoginTasks$.next(load);
    if (data?.preloadOnTeacherLogin) this.auth.teacherLoginTasks$.next(load);
    return data?.preload ? load() : EMPTY;
  }
}
