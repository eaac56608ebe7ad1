import { inject, Service } from '@angular/core';
import { NavigationStart, type PreloadingStrategy, type Route, Router } from '@angular/router';
import {
  catchError,
  debounceTime,
  EMPTY,
  filter,
  fromEvent,
  merge,
  Observable,
  of,
  switchMap,
  take,
  takeUntil,
} from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { rolePrefix } from './role-prefix';
import type { RouteData } from './route-data';

const QUIET_MS = 1000;

const arrivals = new Observable<void>((subscriber) => {
  const observer = new PerformanceObserver(() => subscriber.next());
  observer.observe({ entryTypes: ['resource'] });
  return () => observer.disconnect();
});
/** A page's code takes a moment of the processor when it comes, and a list that moves just then would stop short. */
const scrolling = fromEvent(document, 'scroll', { capture: true, passive: true });

/** Emits each time when for a second nothing has come over the line and nobody has scrolled. */
const quiet = merge(of(undefined), arrivals, scrolling).pipe(debounceTime(QUIET_MS));

const savesData = (): boolean =>
  !!(navigator as Navigator & { connection?: { saveData?: boolean } }).connection?.saveData;

/**
 * Fetches the pages that a user needs first while the password is still being typed, and those of the user's main menu
 * once the first page stands.
 */
@Service()
export class FeaturePreloadStrategy implements PreloadingStrategy {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    // A browser remembers a script that it could not fetch, and refuses it until the page is reloaded.
    if (this.store.offline) return EMPTY;
    const data = route.data as RouteData | undefined;
    if (data?.preloadOnStudentLogin) this.auth.studentLoginTasks$.next(load);
    if (data?.preloadOnTeacherLogin) this.auth.teacherLoginTasks$.next(load);
    if (data?.preload) return load();
    const isInMenu = data?.menuOf?.some((role) => rolePrefix(this.store).endsWith(`/${role}`));
    return isInMenu && !savesData() ? this.loadWhenQuiet(load) : EMPTY;
  }

  /** Whoever goes on to another page has the line for that one; there the router asks again for what is missing. */
  private loadWhenQuiet(load: () => Observable<unknown>): Observable<unknown> {
    return quiet.pipe(
      // A game has the whole page, and the whole device.
      filter(() => !this.store.offline && !this.store.fullHeight),
      take(1),
      switchMap(load),
      takeUntil(this.router.events.pipe(filter((event) => event instanceof NavigationStart))),
      catchError(() => EMPTY),
    );
  }
}
