/*
 * Checks where a user lands after signing in, by filling the real store and asking
 * BootRouterService for its decision. Most cases read only the chosen address through
 * resolveDestination, without opening it. The last test runs routeAfterAuth with a fake clock, to
 * cover the second attempt. Whether the router has already navigated changes the outcome, so the
 * tests that navigate first do it on purpose.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { AppInfoService } from '#app/core/config/app-info.service';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { BootRouterService } from './boot-router.service';

@Component({ template: '' })
class Page {}

describe('BootRouterService', () => {
  let store: AppStore;
  let landing: BootRouterService;
  let router: Router;
  // The base for the cases: signed in and with a name, which is enough to get past the setup step.
  // A case lays its own fields over it.
  const ready = { isLoggedIn: true, user: { vorlname: 'Ace' }, orgType: 'org' };

  beforeEach(() => {
    // The wildcard lets any address in these tests open a blank page, so a navigation does not
    // fail for want of a route.
    TestBed.configureTestingModule({
      providers: [provideRouter(['setup', '**'].map((path) => ({ path, component: Page })))],
    });
    store = TestBed.inject(AppStore);
    landing = TestBed.inject(BootRouterService);
    router = TestBed.inject(Router);
  });

  // The columns are the case's name, the store fields, the target of the sign-in, the sidebar flag
  // and the expected address. No navigation has happened yet, so links that sign somebody in win
  // even over a missing name: '/auth/oauth?code=1' is kept with an empty user. With '?error=1' it
  // is no such link, its path counts as a sign-in step, and the pupil's page '/play' is left.
  it.each<[string, Record<string, unknown>, string | null, boolean | undefined, string | null]>([
    ['nobody', { isLoggedIn: false }, null, undefined, null],
    ['a pupil', { isStudent: true }, null, undefined, '/play'],
    ['a user without a name', { user: {}, redirectUrl: '/school/student/shop' }, null, undefined, '/setup'],
    ['a user who needs a password', { user: { vorlname: 'A', needsPw: true } }, null, undefined, '/setup'],
    ['a user from a token link', { user: {}, skipSetupCheck: true }, null, undefined, '/play'],
    ['staff', { isManager: true, showAdminInterface: true }, null, undefined, '/school/teacher/qlvo/dashboard'],
    [
      'a trust',
      { showAdminInterface: true, org: { type: OrgKind.Trust } },
      null,
      undefined,
      '/school/teacher/qlvo/mat/stats',
    ],
    ['a sign-in with a target', { isManager: true }, '/x', undefined, '/x'],
    ['the first address', { redirectUrl: '/school/teacher/shop?x=1' }, '/x', undefined, '/school/teacher/shop?x=1'],
    ['an address of the sign-in', { redirectUrl: '/auth/school?x=1' }, null, undefined, '/play'],
    ['the start page', { redirectUrl: '/public/' }, null, undefined, '/play'],
    ['staff on a page of their own', { isAdmin: true, redirectUrl: '/admin/login' }, null, undefined, '/admin/login'],
    [
      'an outside sign-in',
      { user: {}, redirectUrl: '/auth/oauth/mylogin?code=1' },
      null,
      undefined,
      '/auth/oauth/mylogin?code=1',
    ],
    ...['/subscription/retrial/k/s/1', '/public/register/school/jwt/t', '/manage/subscriptions/retrial/k/s/2'].map(
      (link): [string, Record<string, unknown>, null, undefined, string] => [
        link,
        { user: {}, redirectUrl: link },
        null,
        undefined,
        link,
      ],
    ),
    ['a token link', { user: {}, redirectUrl: '/auth/jwt/t' }, null, undefined, '/auth/jwt/t'],
    ['a school-data code', { user: {}, redirectUrl: '/auth/oauth?code=1' }, null, undefined, '/auth/oauth?code=1'],
    ['who has turned back there', { redirectUrl: '/auth/oauth?error=1' }, null, undefined, '/play'],
    ['a link that signs nobody in', { redirectUrl: '/subscription2/school/jwt/t' }, null, undefined, '/play'],
    ['a parent', { isFamily: true, isManager: true }, null, undefined, 'family/manage'],
    ['another adult', { isFamily: true }, null, undefined, 'family'],
    ['another adult with the sidebar', { isFamily: true }, null, true, 'family/manage'],
    ['a tutor', { isTutor: true, isManager: true }, null, undefined, '/tutor/tutor/manage'],
    [
      'a parent who reloads',
      { isFamily: true, redirectUrl: '/family/parent/settings' },
      null,
      undefined,
      '/family/parent/settings',
    ],
    [
      'a parent by a short address',
      { isFamily: true, redirectUrl: '/family/more/billing' },
      null,
      true,
      '/family/more/billing',
    ],
    [
      'a parent from where the family chooses who plays',
      { isFamily: true, isManager: true, redirectUrl: '/family/switch' },
      null,
      undefined,
      'family/manage',
    ],
    [
      'a tournament by its name',
      { redirectUrl: '/viru/login-and-family-cup' },
      null,
      undefined,
      '/viru/login-and-family-cup',
    ],
    [
      'a child after a parent',
      { isFamily: true, isStudent: true, redirectUrl: '/family/parent/settings' },
      null,
      undefined,
      '/play',
    ],
  ])('%s', (_who, state, target, familySidebar, url) => {
    // The copy is shallow and the later object wins, so { user: {} } replaces the whole user and
    // leaves no name behind.
    Object.assign(store, ready, state);
    expect(landing.resolveDestination(target, familySidebar)).toBe(url);
  });

  it('leads staff to the product that the host serves', () => {
    // Set before the decision, which reads the service at the time of the call. It is checked
    // ahead of the usual staff home.
    TestBed.inject(AppInfoService).service = 'cogwick';
    Object.assign(store, ready, { showAdminInterface: true });
    expect(landing.resolveDestination()).toBe('/school/teacher/cogwick/dashboard');
  });

  // The same stored address gives two answers. Before the first navigation it is returned at once;
  // afterwards that shortcut is closed, and each of these addresses counts as a sign-in step.
  it.each([
    '/public/register/family/subscribe?step=4',
    '/register/login-details-request',
    '/auth/oauth/mylogin?code=1',
  ])('leaves a restored session at %s, but leads whoever signs in later home', async (address) => {
    Object.assign(store, ready, { isFamily: true, isManager: true, redirectUrl: address });
    expect(landing.resolveDestination()).toBe(address);
    // Any completed navigation would do here: it turns router.navigated to true, as for somebody
    // who signs in later.
    await router.navigateByUrl('/auth/family');
    expect(landing.resolveDestination()).toBe('family/manage');
  });

  // The router decodes the parameter once and readReturnTo once more, so '%252Fplay' becomes
  // '%2Fplay' and then '/play'. A lone '%25' becomes '%', which the second decoding cannot read,
  // hence null. The word login is refused in the query too, but 'login-cup' passes because a
  // hyphen follows it.
  it.each([
    ['%2Fplay%2Fgarage', '/play/garage'],
    ['%252Fplay%252Fgarage', '/play/garage'],
    ['%2Fuser%2Faccount%3Ft%3Dcharts', '/user/account?t=charts'],
    ['%2Fauth%2Fschool', null],
    ['%2Fviru%2Flogin-cup', '/viru/login-cup'],
    ['%2Fplay%3Fnext%3D%2Flogin', null],
    ['play', null],
    ['%2F%2Felsewhere.example', null],
    ['%2F%5Celsewhere.example', null],
    ['%25', null],
  ])('reads returnTo=%s as %s', async (encoded, address) => {
    // After this navigation the parameter is taken from the route snapshot, not parsed from the
    // browser's address.
    await router.navigateByUrl(`/public?returnTo=${encoded}`);
    expect(landing.readReturnTo()).toBe(address);
  });

  // Three rounds share one router, and their order matters: the first needs a router that has gone
  // nowhere, the last needs the changed routes.
  it('tries the first address again, unless the user has moved on or was sent elsewhere', async () => {
    vi.useFakeTimers();
    // Resolving to false without moving stands for a navigation that led nowhere, which is what
    // calls for the second attempt.
    const go = vi.spyOn(router, 'navigateByUrl').mockResolvedValue(false);
    // Sets the address again for each round, because routeAfterAuth clears it once it has been
    // used.
    const land = async () => {
      Object.assign(store, ready, { redirectUrl: '/school/teacher/shop' });
      await landing.routeAfterAuth();
      expect(store.redirectUrl).toBeNull();
    };
    await land();
    vi.advanceTimersByTime(1000);
    // One call comes from landing and one from the timer after 1000 ms.
    expect(go).toHaveBeenCalledTimes(2);

    await land();
    // The spy is removed only after landing, so the first attempt still fails while the user's own
    // move is real.
    go.mockRestore();
    const moved = router.navigateByUrl('/elsewhere');
    // Time runs out before the move is awaited, so its start alone has to cancel the second
    // attempt.
    vi.advanceTimersByTime(1000);
    await moved;
    expect(router.url).toBe('/elsewhere');

    const refuse = vi.fn(() => router.parseUrl('/elsewhere'));
    // Placed ahead of the wildcard, since the router takes the first route that matches and the
    // guard would otherwise not run.
    router.resetConfig([{ path: 'school/teacher/shop', canActivate: [refuse], component: Page }, ...router.config]);
    await land();
    // The asynchronous form also lets pending promises settle while the clock moves.
    await vi.advanceTimersByTimeAsync(1000);
    // A second attempt would run the guard again, so a single call shows that its redirect was
    // respected.
    expect(refuse).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });
});
