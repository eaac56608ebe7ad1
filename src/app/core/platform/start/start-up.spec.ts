/*
 * Runs the start-up services with the real router and stores, while the host, error reports,
 * sign-in, phone and time are fakes. A test typically starts a service, moves the router or
 * presses the phone's button through `pressBack`, and then reads signals, store fields or the
 * calls that the fakes recorded. The code of the slow routes comes only when a test calls
 * `arrive`, so a page can be held back at will. The fakes are shared by all tests, so their calls
 * are cleared before each one.
 */
import { Component } from '@angular/core';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, type Routes } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { PlatformStore } from '#app/core/config/platform.store';
import { TimeService } from '#app/core/display/time.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { StorageService } from '#app/core/storage/storage.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { BackButtonService } from './back-button.service';
import { BootstrapService } from './bootstrap.service';
import { GuiService } from './gui.service';
import { ProductContextService } from './product-context.service';
import { RouteContextService } from './route-context.service';
import { StartupHost } from './startup-host';
import { StorageProbeService } from './storage-probe.service';

/**
 * Stands for whatever page an address leads to, and in the last test for the content of a dialog.
 */
@Component({ template: '' })
class Page {}

describe('start-up', () => {
  const host = {
    initLanguage: vi.fn(async () => undefined),
    initFocusReset: vi.fn(),
    registerIcons: vi.fn(),
    processRoute: vi.fn(),
  };
  const reports = { addBreadcrumb: vi.fn(), setTag: vi.fn(), captureCritical: vi.fn() };
  const auth = { checkExpiredCurfewTime: vi.fn() };
  // Set once `BackButtonService.init()` registers its listener; calling it before that fails.
  let pressBack: () => void;
  const exitApp = vi.fn(async () => undefined);
  const phone = {
    platform: 'android',
    // Ignores the plugin's name, so one object serves both calls of the service: `addListener`
    // hands its listener to `pressBack`, and `exitApp` records that the app was left.
    plugin: () => ({ exitApp, addListener: async (_: string, listener: () => void) => (pressBack = listener) }),
  };
  let arrive: () => void;
  const loadComponent = () => new Promise<typeof Page>((resolve) => (arrive = () => resolve(Page)));
  // A slow page comes in two pieces, and each loader puts its own resolver into `arrive`. The
  // first call delivers the routes, whereupon the router asks for the component and `arrive` is
  // replaced; the second call delivers the component.
  const loadChildren = () => new Promise<Routes>((resolve) => (arrive = () => resolve([{ path: '', loadComponent }])));
  let ui: UiStore;
  let store: AppStore;
  let router: Router;

  beforeEach(() => {
    vi.clearAllMocks();
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(window, 'scrollTo').mockReturnValue();
    // Addresses without a route of their own open `Page` at once, so tests can use the client's
    // real addresses. The time service never answers: `bootstrap()` would hang here if it awaited
    // the time.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        provideRouter([
          { path: 'slow', loadChildren },
          { path: 'slower', loadChildren },
          { path: 'gone', loadChildren: () => Promise.reject(new Error('No such script')) },
          { path: '**', component: Page },
        ]),
        { provide: StartupHost, useValue: host },
        { provide: ErrorReportService, useValue: reports },
        { provide: AuthService, useValue: auth },
        { provide: PhoneService, useValue: phone },
        { provide: TimeService, useValue: { correctServerOffset: () => new Promise(() => undefined) } },
      ],
    });
    ui = TestBed.inject(UiStore);
    store = TestBed.inject(AppStore);
    router = TestBed.inject(Router);
  });
  afterEach(async () => {
    // Real timers come first, so that the wait below can't hang on a stopped clock when a test has
    // failed halfway.
    vi.useRealTimers();
    vi.restoreAllMocks();
    // localforage outlives the TestBed, so a driver chosen in one test would still be in use in
    // the next.
    await localforage.setDriver(localforage.INDEXEDDB);
  });

  it('goes on without its language, reports that, and runs once', async () => {
    host.initLanguage.mockRejectedValueOnce(new Error('no texts'));
    const bootstrap = TestBed.inject(BootstrapService);
    // The second call returns at once, because `done` is set before the first `await`. The icons
    // are registered after the language stage, so one registration proves both that the start went
    // on and that it ran once.
    await Promise.all([bootstrap.bootstrap(), bootstrap.bootstrap()]);
    expect(reports.captureCritical).toHaveBeenCalledExactlyOnceWith(
      expect.any(Error),
      expect.objectContaining({ tags: { startup_stage: 'language', app_platform: 'webApp' } }),
    );
    expect(host.registerIcons).toHaveBeenCalledOnce();
    expect(ui.storageDegraded).toBe(false);
  });

  // The spies are wrapped in functions because this table is built before any `beforeEach` runs;
  // each must be made inside its own test.
  it.each([
    ['keeps something else', () => vi.spyOn(localforage, 'getItem').mockResolvedValue('other')],
    ['never answers', () => vi.spyOn(localforage, 'setItem').mockReturnValue(new Promise(() => undefined))],
  ])('falls back to local storage when the database %s', async (_what, breakIt) => {
    breakIt();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const probe = TestBed.inject(StorageProbeService).probe();
    // Must outlast the probe's own time limit, the only thing that ends the case in which the
    // database never answers.
    await vi.advanceTimersByTimeAsync(2000);
    vi.useRealTimers();
    await probe;
    expect(ui.storageDegraded).toBe(true);
    expect(TestBed.inject(StorageService).getDriver()).toBe(localforage.LOCALSTORAGE);
  });

  it('shows that a page loads for long until it is there, or is no longer wanted', async () => {
    TestBed.inject(GuiService).init();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const navigation = router.navigateByUrl('/slow');
    // The sign is due 200 ms after the navigation starts: not yet at 150, but shown at 250.
    await vi.advanceTimersByTimeAsync(150);
    expect(ui.loading).toBe(false);
    await vi.advanceTimersByTimeAsync(100);
    expect(ui.loading).toBe(true);
    // The code of the page itself is still to come.
    arrive();
    // Gives the router time to ask for the component; without it, the next `arrive()` would only
    // resolve the routes again.
    await vi.advanceTimersByTimeAsync(50);
    expect(ui.loading).toBe(true);
    arrive();
    await navigation;
    expect(ui.loading).toBe(false);

    void router.navigateByUrl('/slower');
    await vi.advanceTimersByTimeAsync(250);
    expect(ui.loading).toBe(true);
    // The router is still on `/slow`, so it skips this navigation. That counts as having stayed
    // and removes the sign, although the code of `/slower` never comes.
    await router.navigateByUrl('/slow');
    expect(ui.loading).toBe(false);
  });

  it('shows that it waits for code which was on its way before the press', async () => {
    TestBed.inject(GuiService).init();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    void router.navigateByUrl('/slow');
    await vi.advanceTimersByTimeAsync(0);
    // This page needs no code, and its end leaves no timer running: 300 ms later the sign is still
    // hidden.
    await router.navigateByUrl('/elsewhere');
    await vi.advanceTimersByTimeAsync(300);
    expect(ui.loading).toBe(false);
    const navigation = router.navigateByUrl('/slow');
    await vi.advanceTimersByTimeAsync(250);
    expect(ui.loading).toBe(true);
    arrive();
    await vi.advanceTimersByTimeAsync(0);
    arrive();
    await navigation;
    expect(ui.loading).toBe(false);
  });

  it('reads the page from the address', async () => {
    const page = TestBed.inject(RouteContextService);
    page.init();
    await router.navigateByUrl('/school/student/tournaments/battles/7');
    // Without the role area the segments are `tournaments`, `battles` and `7`: the first two match
    // a route with the navigation bar, and the second is `levelTwoUrl`.
    expect([page.authPage(), page.homePage(), page.mobileNavbarVisible(), page.levelTwoUrl()]).toEqual([
      false,
      false,
      true,
      'battles',
    ]);
    await router.navigateByUrl('/public/auth/login');
    expect([page.authPage(), page.homePage(), page.mobileNavbarVisible()]).toEqual([true, true, false]);
    expect(page.isCookieNoticePage('/family/parent/manage')).toBe(true);
    expect(page.isAuthPage('/auth/key/abc')).toBe(false);
    expect(auth.checkExpiredCurfewTime).toHaveBeenCalledTimes(2);
    expect(host.processRoute).toHaveBeenLastCalledWith('/public/auth/login', '/school/student/tournaments/battles/7');

    await expect(router.navigateByUrl('/gone')).rejects.toThrow('No such script');
    // `startedUrl` was `/gone` during the attempt and returns to the old page when it fails. The
    // host is told before that, so it still receives `/gone` as the address being left.
    expect([page.currentUrl(), page.authPage()]).toEqual(['/public/auth/login', true]);
    expect(host.processRoute).toHaveBeenLastCalledWith('/public/auth/login', '/gone');
  });

  it('lets staff change the product by the address, and nobody else', async () => {
    TestBed.inject(ProductContextService).init();
    await router.navigateByUrl('/school/teacher/manage/classes');
    expect(store.siteView).toBe('dranvel');
    await router.navigateByUrl('/school/teacher/cogwick/dashboard');
    expect(store.siteView).toBe('cogwick');
    store.isStudent = true;
    // The address names the other product, so a change by a pupil would show.
    await router.navigateByUrl('/school/student/qlvo');
    expect(store.siteView).toBe('cogwick');
  });

  it('goes back, leaves the app from its homes, and never leaves a running game', async () => {
    // Both settings must precede `init()`, which otherwise returns without registering a listener.
    store.isMobileBuild = true;
    TestBed.inject(PlatformStore).setAppType('android');
    TestBed.inject(BackButtonService).init();
    const press = async (url: string) => {
      await router.navigateByUrl(url);
      pressBack();
      // The service doesn't await its navigation, so the address is read one timer later.
      await new Promise((resolve) => setTimeout(resolve));
      return router.url;
    };
    for (const game of ['/school/student/game/play/7', '/school/student/mtc/play/mtc/2?mtcstage=5'])
      expect(await press(game)).toBe(game);
    expect(await press('/school/student/shop')).toBe('/');
    expect(exitApp).not.toHaveBeenCalled();
    await press('/school/student/play');
    await press('/family/parent/manage');
    expect(exitApp).toHaveBeenCalledTimes(2);

    await router.navigateByUrl('/school/student/shop');
    const dialogs = TestBed.inject(DialogService);
    dialogs.open(Page);
    pressBack();
    // The press closes only the dialog, and closing takes a moment; the page beneath must stay.
    await vi.waitFor(() => expect(dialogs.openDialogs).toEqual([]));
    expect(router.url).toBe('/school/student/shop');
  });
});
