import { inject, Service } from '@angular/core';
import { NavigationStart, type PreloadingStrategy, type Route, Router } from '@angular/router';
import {
  catchError,
  concat,
  debounceTime,
  defer,
  EMPTY,
  filter,
  finalize,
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
/** Between two pages it is enough to see that nobody has begun to scroll. */
const PAUSE_MS = 100;

const arrivals = new Observable<void>((subscriber) => {
  const observer = new PerformanceObserver(() => subscriber.next());
  observer.observe({ entryTypes: ['resource'] });
  return () => observer.disconnect();
});
/** A page's code takes a moment of the processor when it comes, and a list that moves just then would stop short. */
const scrolling = fromEvent(document, 'scroll', { capture: true, passive: true });

/** Emits each time when for so long nothing has come over the line and nobody has scrolled. */
const quietFor = (ms: number) => merge(of(undefined), arrivals, scrolling).pipe(debounceTime(ms));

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
  /** The pages of the main menu that are still to be fetched, by what loads them: several addresses may lead to one. */
  private readonly menuPages = new Map<unknown, { place: number; load: () => Observable<unknown> }>();

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    // A browser remembers a script that it could not fetch, and refuses it until the page is reloaded.
    if (this.store.offline) return EMPTY;
    const data = route.data as RouteData | undefined;
    if (data?.preloadOnStudentLogin) this.auth.studentLoginTasks$.next(load);
    if (data?.preloadOnTeacherLogin) this.auth.teacherLoginTasks$.next(load);
    if (data?.preload) return load();
    const menu = Object.entries(data?.menuOf ?? {});
    const [, place] = menu.find(([role]) => rolePrefix(this.store).endsWith(`/${role}`)) ?? [];
    if (!place || savesData()) return EMPTY;
    const isFirst = !this.menuPages.size;
    this.menuPages.set(route.loadComponent ?? route.loadChildren, { place, load });
    return isFirst ? this.loadWhenQuiet(QUIET_MS) : EMPTY;
  }

  /**
   * Fetches the next page, and then the others. What has begun can't be stopped, so whoever presses the menu waits for
   * one page at most. From then on the line is for that page; there the router asks again for what is missing.
   */
  private loadWhenQuiet(ms: number): Observable<unknown> {
    return quietFor(ms).pipe(
      // A game has the whole page, and the whole device.
      filter(() => !this.store.offline && !this.store.fullHeight),
      take(1),
      switchMap(() => {
        const [next] = [...this.menuPages].sort(([, one], [, other]) => one.place - other.place);
        if (!next) return EMPTY;
        const [page, { load }] = next;
        this.menuPages.delete(page);
        return concat(defer(load).pipe(catchError(() => EMPTY)), this.loadWhenQuiet(PAUSE_MS));
      }),
      takeUntil(this.router.events.pipe(filter((event) => event instanceof NavigationStart))),
      finalize(() => this.menuPages.clear()),
    );
  }
}
