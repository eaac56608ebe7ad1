/*
 * Drives StartUpService.run through good, slow and failing starts, with a real router but stubbed
 * session, bootstrap and reports. Each test builds its service with make, choosing the routes and
 * how the session and the bootstrap behave, then looks at bootDone, the reports and the page that
 * is open. Fake timers let the stage limit and the watchdog pass without waiting.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, type Routes } from '@angular/router';
import { NEVER, of, throwError, type Observable } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { BootstrapService } from '#app/core/platform/start/bootstrap.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { StartUpService } from './start-up.service';

@Component({ template: '' })
class Page {}

/**
 * Fails the way a browser does when the code of a lazy page can't be fetched.
 */
const lost = () => Promise.reject(new TypeError('Failed to fetch dynamically imported module'));

describe('StartUpService', () => {
  const reports = { addBreadcrumb: vi.fn(), captureCritical: vi.fn(), captureCriticalMessage: vi.fn() };
  let store: AppStore;

  // Must run before anything uses store, which it fills in. The default bootstrap resolves at
  // once, so only tests about a hanging one pass their own. Errors that reach Angular's error
  // handler are not rethrown, since several tests fail navigations on purpose.
  function make(routes: Routes, session: () => Observable<unknown>, bootstrap = async () => undefined) {
    TestBed.configureTestingModule({
      rethrowApplicationErrors: false,
      providers: [
        provideRouter(routes),
        { provide: AuthService, useValue: { init: session } },
        { provide: BootstrapService, useValue: { bootstrap } },
        { provide: ErrorReportService, useValue: reports },
      ],
    });
    store = TestBed.inject(AppStore);
    return TestBed.inject(StartUpService);
  }
  // Sets ready itself, because the service does so only when the session fails or is late. It
  // reads store when run calls it, by which time make has assigned it.
  const signedOut = () => {
    store.ready = true;
    return of(undefined);
  };
  const messages = () => reports.captureCriticalMessage.mock.calls.map(([message]) => message);

  beforeEach(() => {
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(console, 'error').mockReturnValue();
    // The same three mocks serve all tests, so calls left from one would be counted in the next.
    Object.values(reports).forEach((report) => report.mockReset());
    vi.useFakeTimers();
    // The start page's function does not exist here, and showStartFailure would silently skip it;
    // the mock makes the call visible.
    window.showStartFailure = vi.fn();
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('opens the first page and ends the splash', async () => {
    const startUp = make([{ path: '**', component: Page }], signedOut);
    await startUp.run();
    expect(startUp.bootDone()).toBe(true);
    expect(reports.captureCritical).not.toHaveBeenCalled();
    expect(messages()).toEqual([]);
  });

  it('goes on signed out when the session does not come back in time', async () => {
    const startUp = make([{ path: '**', component: Page }], () => NEVER);
    const signIns: boolean[] = [];
    store.isLoggedIn$.subscribe((isLoggedIn) => signIns.push(isLoggedIn));
    const run = startUp.run();
    // Each stage of the start has eight seconds.
    await vi.advanceTimersByTimeAsync(7999);
    expect(startUp.bootDone()).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    await run;
    expect(startUp.bootDone()).toBe(true);
    // The single false comes from the timeout branch, which announces the signed-out state that
    // the session never delivered.
    expect(signIns).toEqual([false]);
    expect(messages()).toEqual(['startup: auth_init timed out (continuing)']);
  });

  it('reports a start that hangs, and its recovery', async () => {
    let open!: () => void;
    const slowPage = new Promise<typeof Page>((resolve) => (open = () => resolve(Page)));
    // The bootstrap never settles and is left at 8 seconds. The session follows at once, and the
    // navigation, which has no limit of its own, then waits for slowPage until the watchdog fires
    // at 20 seconds.
    const startUp = make(
      [{ path: '**', loadComponent: () => slowPage }],
      signedOut,
      () => new Promise(() => undefined),
    );
    const run = startUp.run();
    await vi.advanceTimersByTimeAsync(20_000);
    open();
    // No time has to pass here, but the router needs its pending promises worked off to finish the
    // navigation.
    await vi.advanceTimersByTimeAsync(0);
    await run;
    expect(messages()).toEqual([
      'startup: bootstrap timed out (continuing)',
      'startup: app stuck on loading screen after 20s',
      'startup: recovered after watchdog fired',
    ]);
    // The second message is the watchdog's, and its tag names the stage that was hanging at that
    // moment, not the one that timed out earlier.
    expect(reports.captureCriticalMessage.mock.calls[1][1].tags.startup_stage).toBe('initial_navigation');
  });

  it('survives a session that can not be restored', async () => {
    const startUp = make([{ path: '**', component: Page }], () => throwError(() => new Error('refused')));
    await startUp.run();
    expect(startUp.bootDone()).toBe(true);
    // The rejected session is reported once, and the start then carries on to the first page.
    expect(reports.captureCritical).toHaveBeenCalledOnce();
  });

  it.each([
    [true, 'failure.codeMissing'],
    [false, 'failure.notLoadedOffline'],
  ])('opens the home page when the first page can not be opened, and says why (online: %s)', async (online, key) => {
    const told = vi.spyOn(NoticesService.prototype, 'failure').mockResolvedValue();
    const routes: Routes = [
      { path: '', pathMatch: 'full', component: Page },
      { path: 'broken', loadComponent: lost },
    ];
    const startUp = make(routes, signedOut);
    TestBed.inject(NetworkStatusService).setOnline(online);
    const router = TestBed.inject(Router);
    // Stands in for the address the browser would have, so that the first navigation goes to the
    // broken page. The rejection is caught here because the service learns of the failure from the
    // router's events.
    vi.spyOn(router, 'initialNavigation').mockImplementation(
      () => void router.navigateByUrl('/broken').catch(() => false),
    );
    await startUp.run();
    expect(router.url).toBe('/');
    // One notice only, told after the home page has opened; the lost code is the same error in
    // both rows, and just the network state changes the text.
    expect(told).toHaveBeenCalledExactlyOnceWith(expect.any(TypeError), expect.objectContaining({ message: { key } }));
    expect(startUp.bootDone()).toBe(true);
    expect(window.showStartFailure).not.toHaveBeenCalled();
  });

  it('offers to start again when no page can be opened', async () => {
    await make([{ path: '**', loadComponent: lost }], signedOut).run();
    expect(window.showStartFailure).toHaveBeenCalledOnce();
    // One report is for the first page that failed, the other for the home page, which meets the
    // same lost code through the wildcard route.
    expect(reports.captureCritical).toHaveBeenCalledTimes(2);
  });
});
