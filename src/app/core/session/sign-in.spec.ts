/*
 * Runs sign-in, restored sessions and logout against a local service, with real stores and real
 * browser storage. The shell behind `SessionHost` and the dialogs are mocks, which lets a test
 * fail a first screen or hold an alert open. `reload` builds the services anew while cookies,
 * storage and the service stay, so whatever a test finds afterwards came from the device or the
 * server. Password verifiers are written in the background; a test that signs in offline has to
 * wait for `verifiersWritten` first.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { firstValueFrom, Subject } from 'rxjs';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import { TimeService } from '#app/core/display/time.service';
import { userOfToken } from '#app/core/net/clients/jwt-claims';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { PermissionId } from '#app/core/state/permission-id';
import { AppStore } from '#app/core/state/app.store';
import { defaultUserSettings } from '#app/core/state/user-settings';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { FamilyStore } from '#app/core/storage/family.store';
import { PendingGamesService } from '#app/game/engine/saving/pending-games.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { startService, type Service } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { Auth3Service } from './auth3.service';
import { AuthService } from './auth.service';
import { LogoutService } from './logout.service';
import { SessionHost } from './session-host';

/** The demo world's school, Larkhill. */
const school = 101;
/** The demo world's family, the Osterleys. */
const family = 201;
/**
 * A wrong PIN, a pupil unknown to this device and an unknown email address are all refused offline
 * with this same answer, so it does not tell which of them was the reason.
 */
const refusedOffline = { error: { general: 'LOGIN.error.noInternet', error: true } };

describe('signing in', () => {
  let service: Service;
  let store: AppStore;
  let auth: AuthService;
  let auth3: Auth3Service;
  // One object serves all tests, and `reload` clears its recorded calls. Optional operations such
  // as `closeDialogs` and `preparePlay` are left out, so the sign-in has to manage without them.
  const host = {
    routeAfterAuth: vi.fn(async () => undefined),
    useUserSettingLanguage: vi.fn(async () => undefined),
    askForTimezone: vi.fn(),
    learnFamily: vi.fn(async () => undefined),
    bootHelpChat: vi.fn(async () => undefined),
  };

  /** No sign-in waits for its password verifier, which is slow on purpose; a test must, for each of them. */
  const verifiers: Promise<void>[] = [];
  // `splice(0)` empties the list while handing it over, so a promise is waited for once.
  // `allSettled` keeps a failed write from failing the test, which matters where storage is made
  // to reject.
  const verifiersWritten = () => Promise.allSettled(verifiers.splice(0));

  /** A start of the client on the same device. */
  const reload = () => {
    // Only the injector is thrown away. Cookies, `localStorage`, `localforage` and the service's
    // data outlive it, as they outlive a page load. The variables below must be assigned again, or
    // a test would go on looking at the old store.
    TestBed.resetTestingModule();
    // The catch-all route accepts any address, so a navigation succeeds without real pages and
    // `Router.url` shows where it led.
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        provideRouter([{ path: '**', children: [] }]),
        { provide: SessionHost, useValue: host },
        { provide: MessageService, useValue: { alert: vi.fn(), checkAndShowPendingMessages: async () => undefined } },
      ],
    });
    store = TestBed.inject(AppStore);
    auth = TestBed.inject(AuthService);
    auth3 = TestBed.inject(Auth3Service);
    const offlineMode = TestBed.inject(OfflineModeAuth3Service);
    // Bound to the service, because the wrapper below calls it as a plain function and `this`
    // would be lost.
    const savePassword = offlineMode.savePassword.bind(offlineMode);
    offlineMode.savePassword = (...args) => {
      const written = savePassword(...args);
      verifiers.push(written);
      return written;
    };
    // Call counts start at zero after a reload, so a test that reloads counts only what happens
    // from then on.
    vi.clearAllMocks();
  };
  const pupil = (pin = '1234', name = 'mila.tarn') => auth3.loginToOrg(school, name, pin, 'pin', 'school');

  // One service is started for the whole suite; `reset` before each test gives it back its initial
  // state.
  beforeAll(async () => (service = await startService({ quiet: true })));
  beforeEach(async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // The order matters: service and device are emptied first and the client is built last, so its
    // services cannot pick up a token or a cached summary from the test before.
    service.reset();
    await localforage.clear();
    localStorage.clear();
    // A cookie can only be removed by letting it expire, one assignment at a time and with the
    // path it was set with. The tests set theirs with `path=/`, hence the same path here.
    for (const cookie of document.cookie.split('; ')) document.cookie = `${cookie.split('=')[0]}=; path=/; max-age=0`;
    reload();
  });
  afterEach(async () => {
    // Waits before the mocks are restored, so that a slow verifier of this test is not written
    // into the emptied storage of the next.
    await verifiersWritten();
    vi.restoreAllMocks();
  });
  afterAll(() => service.close());

  // Each row holds a way in and the part of the store that must follow from it. The password row
  // writes the name with capitals, so it also shows that a user name is matched regardless of
  // case.
  it.each([
    ['a pupil by PIN', () => pupil(), { isStudent: true, isManager: false, orgType: 'org', showAdminInterface: false }],
    [
      'a pupil by password',
      () => auth3.loginToOrg(school, 'Mila.Tarn', 'Guitar12', 'pw', 'school'),
      { isStudent: true, orgType: 'org' },
    ],
    [
      'a child of a family',
      () => auth3.loginToOrg(family, 'juno.osterley', '1234', 'pin', 'family'),
      { isStudent: true, isFamily: true, familySidebar: false },
    ],
    [
      'a parent',
      () => auth3.loginWithEmail('parent@osterley.example', 'Parent12'),
      { isStudent: false, isManager: true, isFamily: true, familySidebar: true, showAdminInterface: false },
    ],
    [
      'a teacher',
      () => auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1'),
      { isStudent: false, isManager: true, isAdmin: false, orgType: 'org', showAdminInterface: true },
    ],
  ])('lets in %s', async (_who, signIn, expected) => {
    await signIn();
    expect(store).toMatchObject({ isLoggedIn: true, ready: true, ...expected });
    expect(store.user?.firstName).toBeTruthy();
    expect(host.routeAfterAuth).toHaveBeenCalledOnce();
    // The help chat is started for managers only: once for the parent and the teacher, not at all
    // for pupils and the child.
    expect(host.bootHelpChat).toHaveBeenCalledTimes(store.isManager ? 1 : 0);
    expect(await TestBed.inject(JwtService).getJwt()).toBeTruthy();
  });

  it('passes a refusal on and changes nothing', async () => {
    // Status and error code of the service must reach the caller as they are.
    await expect(pupil('0000')).rejects.toMatchObject({ status: 401, error: { error: 'emailOrPasswordStudent' } });
    await expect(auth3.loginWithEmail('nobody@larkhill.example', 'x')).rejects.toMatchObject({ status: 401 });
    expect(store).toMatchObject({ isLoggedIn: false, user: null });
  });

  it('ends when no answer comes', async () => {
    service.fault({ path: 'auth3/un', how: 'hang' });
    // Only the timeout functions are faked; promises and the request itself run on as usual.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    // The expectation is attached before the clock jumps, so the rejection never goes unhandled.
    // No `await` lies between the call and the jump: the sign-in has to set its time limit
    // synchronously, or the 30 seconds would pass without it.
    const ended = expect(pupil()).rejects.toThrow('timed out');
    vi.advanceTimersByTime(30_000);
    vi.useRealTimers();
    await ended;
  });

  // The message is the one with which Chromium reports a lazily loaded module that it could not
  // fetch. The sign-in treats this failure differently from others, so the wording matters.
  const missingCode = new TypeError('Failed to fetch dynamically imported module: x.js');
  // Decides what a request for the current page gets: 200 or 503. Other addresses go to the real
  // `fetch`, which is taken from `window` before the spy replaces it; otherwise the mock would
  // call itself.
  const answerPage = (ok: boolean) => {
    const { fetch } = window;
    const page = async () => new Response(null, { status: ok ? 200 : 503 });
    vi.spyOn(window, 'fetch').mockImplementation((to, how) => (to === location.href ? page() : fetch(to, how)));
  };

  // Missing code alone does not save the session: with the page answering 503 there is nothing to
  // load anew, so both rows end in the same refusal, with store and token cleared.
  it.each([
    ['fails', new Error('no such page')],
    ['cannot be loaded, nor its page', missingCode],
  ])('leaves no session when the first screen %s', async (_what, failure) => {
    answerPage(false);
    host.routeAfterAuth.mockRejectedValueOnce(failure);
    await expect(pupil()).rejects.toMatchObject({ error: { general: 'LOGIN.error.accountNotOpened' } });
    expect(store).toMatchObject({ isLoggedIn: false, user: null });
    expect(await TestBed.inject(JwtService).getJwt()).toBeNull();
  });

  it('leaves the session to the page that is loaded anew when a release has replaced the first screen', async () => {
    // The one difference from the second row above: the page can be fetched. The same missing
    // module now makes the sign-in resolve and keep its token, which the newly loaded page needs.
    answerPage(true);
    host.routeAfterAuth.mockRejectedValueOnce(missingCode);
    await pupil();
    expect(store.isLoggedIn).toBe(true);
    expect(await TestBed.inject(JwtService).getJwt()).toBeTruthy();
  });

  it('lets staff in though nobody says what their menus show', async () => {
    service.fault({ path: 'user/profile', how: 500, times: 9 });
    await auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1');
    expect(store).toMatchObject({ isLoggedIn: true, permissions: null });
  });

  it('gives staff their permissions, and hides the national check from schools that do not take part', async () => {
    // Plays the leftover of an earlier user. The sign-in must overwrite it, not merely fill a gap.
    store.permissions = [PermissionId.Paper];
    await auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1');
    expect(store.permissions).not.toEqual([PermissionId.Paper]);
    expect(store.schoolsAndTrusts).toBeInstanceOf(Array);
    expect(store.bands?.length).toBeGreaterThan(2);
    expect(host.askForTimezone).not.toHaveBeenCalled();
  });

  it('restores the session after a reload, once from the copy and once from the server', async () => {
    await auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1');
    // Read before `reload`, which replaces the store.
    const { permissions } = store;
    reload();
    // With profile and organisation failing, the permissions compared below can only come from the
    // copy on the device.
    service.fault({ path: 'user/profile', how: 500, times: 9 });
    service.fault({ path: 'user/org', how: 500, times: 9 });
    await firstValueFrom(auth.init());
    expect(store).toMatchObject({ isLoggedIn: true, ready: true, permissions, isManager: true });

    // Takes the faults away, so this second restoration gets real answers. It also has to pass the
    // wanted address on to the shell.
    service.reset();
    await auth.reAuthenticate('/somewhere');
    expect(host.routeAfterAuth).toHaveBeenLastCalledWith('/somewhere', false);
  });

  // Whatever the reason, `ready` must become true, since a start that failed to restore a session
  // is still a finished start.
  it.each([
    ['no token', async () => undefined],
    ['a token that cannot be read', async () => TestBed.inject(JwtService).saveJwt('nonsense')],
    [
      'a server that refuses',
      async () => {
        await pupil();
        reload();
        // Set after the sign-in and the reload, so that only the refresh of the token is refused.
        service.fault({ path: 'token/refresh', how: 503, times: 9 });
      },
    ],
  ])('starts signed out with %s', async (_what, prepare) => {
    await prepare();
    await firstValueFrom(auth.init());
    expect(store).toMatchObject({ isLoggedIn: false, ready: true });
  });

  it('leaves a parent nothing of the child who is still signed in', async () => {
    await pupil();
    // The child is not logged out in between, so the sign-in itself has to drop these settings.
    store.settings = { ...store.settings, hugeFont: true };
    await auth3.loginWithEmail('parent@osterley.example', 'Parent12');
    expect(store).toMatchObject({ isLoggedIn: true, isStudent: false, isFamily: true, settings: { hugeFont: false } });
  });

  it('ends the session of whoever is signed in only once a new account is let in', async () => {
    await pupil();
    const { user } = store;
    // `loginUnPw2` resolves even for a wrong password, which is why nothing is expected to reject.
    // User and session stay as they were.
    await auth.loginUnPw2({ email: 'parent@osterley.example', password: 'wrong' });
    expect(store).toMatchObject({ isLoggedIn: true, user });
    const parent = await auth.loginUnPw2({ email: 'parent@osterley.example', password: 'Parent12' });
    // At this point the old user is gone from the store while the token already belongs to the
    // parent: `loginUnPw2` exchanges the session but does not enter it.
    expect(store.user).toBeNull();
    expect(userOfToken(await TestBed.inject(JwtService).getJwt())).toBe(parent.user?.id);
  });

  it('drops a restored session that comes after somebody else has signed in', async () => {
    await pupil();
    reload();
    // Both are started before either is awaited. Whichever answer arrives first, the deliberate
    // sign-in has to win over the restored one.
    const late = auth3.reAuthenticate();
    const newcomer = pupil('1234', 'otto.finch');
    await Promise.all([late, newcomer]);
    expect(store.user?.username).toBe('otto.finch');
  });

  it('restores the session of whoever has signed in in another tab meanwhile', async () => {
    await pupil();
    reload();
    const api = TestBed.inject(Auth3Api);
    const reAuthenticate = api.reAuthenticate.bind(api);
    // Fetches the pupil's answer first and only then puts the parent's token into the cookie, as
    // another tab would. The answer is therefore out of date when it is returned, and must be
    // dropped in favour of the cookie's owner. The mock works once, so a second attempt reaches
    // the real method.
    vi.spyOn(api, 'reAuthenticate').mockImplementationOnce(async () => {
      const answer = await reAuthenticate(false);
      const { jwt } = await api.loginEmail('parent@osterley.example', 'Parent12');
      document.cookie = `jwt=${jwt}; path=/`;
      return answer;
    });
    await auth3.reAuthenticate();
    expect(store).toMatchObject({ isFamily: true, user: { email: 'parent@osterley.example' } });
  });

  it('keeps whoever is signed in when an earlier sign-in is answered late', async () => {
    const api = TestBed.inject(Auth3Api);
    const loginOrg = api.loginOrg.bind(api);
    // A list, because the mock below needs a promise that does not exist yet when it is defined.
    // The second sign-in is added in the same turn, before the first one's answer can arrive.
    const newcomers: Promise<unknown>[] = [];
    vi.spyOn(api, 'loginOrg').mockImplementationOnce(async (...entries) => {
      const answer = await loginOrg(...entries);
      await newcomers[0];
      return answer;
    });
    const late = expect(pupil()).rejects.toMatchObject({ error: { general: 'LOGIN.error.accountNotOpened' } });
    newcomers.push(pupil('1234', 'otto.finch'));
    await late;
    expect(store.user?.username).toBe('otto.finch');
  });

  it('lets in a user of this device without a connection, by the right secret only', async () => {
    await pupil();
    // The offline sign-in checks the PIN against the verifier, so it must be stored before the
    // logout and the reload.
    await verifiersWritten();
    const { coins } = store.userStats;
    await auth.logout(20);
    reload();
    store.offline = true;
    // Three refusals: a wrong PIN for a known pupil, the right PIN of a pupil who has never signed
    // in here, and a teacher who has not either.
    await expect(pupil('4321')).rejects.toEqual(refusedOffline);
    await expect(pupil('1234', 'otto.finch')).rejects.toEqual(refusedOffline);
    await expect(auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1')).rejects.toEqual(refusedOffline);
    await pupil('1234', 'MILA.TARN');
    // The coins were read before the reload, so an equal number shows that the statistics came
    // back from the device.
    expect(store).toMatchObject({ isLoggedIn: true, isStudent: true, userStats: { coins } });
  });

  /** Minutes by which the device's clock is ahead of the service's. */
  const clocks = [0, 60, -60, 1440, -1440].flatMap((ahead) => [
    { ahead, time: 'answers' },
    { ahead, time: 'does not answer' },
  ]);

  // Five clock offsets with two states of the time service make ten runs of both tests. The hours
  // have to follow the service's clock: a device 60 minutes ahead would otherwise close the school
  // an hour early.
  describe.each(clocks)('on a device $ahead minutes ahead, while the time service $time,', ({ ahead, time }) => {
    const minute = 60_000;
    /** The school of this pupil closes at ten. */
    const signIn = () => auth3.loginToOrg(161, 'ada.lark', '1234', 'pin', 'school');
    // Moves the device's `Date` on from where it stands, so calls add up: 29 and then 2 make 31
    // minutes.
    const passes = (minutes: number) => vi.setSystemTime(Date.now() + minutes * minute);

    beforeEach(async () => {
      // With `ahead` at 60 the device shows 22:30, and turning the service back by 60 minutes
      // leaves it at 21:30. In each run it is thus half an hour before closing.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-01T21:30:00Z').getTime() + ahead * minute });
      service.advance(-ahead * minute);
      if (time === 'answers') await TestBed.inject(TimeService).correctServerOffset();
    });
    afterEach(() => void vi.useRealTimers());

    it("lets a pupil play until the school's hours are over", async () => {
      await signIn();
      reload();
      await firstValueFrom(auth.init());
      expect(store.isLoggedIn).toBe(true);
      // An offset of a whole day must not make the fresh login look expired.
      expect(await TestBed.inject(AuthUiService).checkExpiredLoginTime()).toBe(false);
      // 21:59 by the service's clock, still open; the two minutes below lead to 22:01, which is
      // past closing.
      passes(29);
      expect(auth.checkExpiredCurfewTime()).toBe(false);
      passes(2);
      expect(auth.checkExpiredCurfewTime()).toBe(true);
    });

    it('keeps to the hours without a connection', async () => {
      await signIn();
      await verifiersWritten();
      await auth.logout(20);
      reload();
      store.offline = true;
      await signIn();
      expect(auth.checkExpiredCurfewTime()).toBe(false);
      passes(31);
      expect(auth.checkExpiredCurfewTime()).toBe(true);
      // After closing, the right PIN is refused as well, with the reason for it and not as a wrong
      // secret.
      await expect(signIn()).rejects.toMatchObject({ error: { error: 'outsideCurfew' } });
    });
  });

  it("gives the next pupil nothing of the last one's settings, but what a visitor has chosen", async () => {
    await pupil();
    store.settings = {
      ...store.settings,
      colourBlind: true,
      hugeFont: true,
      hideClock: true,
      enableTextToSpeech: true,
    };
    await TestBed.inject(LogoutService).logout(16);
    expect(store.settings).toEqual({ ...defaultUserSettings(), fontSize: 16 });
    // Nobody is signed in now, so this is a visitor's choice. The second logout must leave it
    // alone although the first one reset everything, and the next pupil takes it over.
    store.settings = { ...store.settings, hugeFont: true };
    await TestBed.inject(LogoutService).logout(17);
    await pupil('1234', 'otto.finch');
    expect(store.settings).toMatchObject({ colourBlind: false, hugeFont: true, hideClock: false });
    expect(store.settings.enableTextToSpeech).toBeFalsy();
  });

  it("clears the user's own things away, never a payment under way, and nothing of whoever has signed in since", async () => {
    const begin = (key: string, email: string) =>
      localforage.setItem(`seat_purchase_pending:${key}`, JSON.stringify({ email }));
    await pupil();
    await begin('renewal', 'renewal-7');
    await begin('new', 'nell@quay.example');
    // Makes the purchase `new` the user's own by its address; the one under `renewal` carries
    // another and stays unmarked.
    store.user = { ...store.user!, email: 'nell@quay.example' };
    await auth.logout(20);
    const kept = ['seat_purchase_pending:new', 'seat_purchase_pending:renewal'];
    // The filter also lets keys with `summary` through, so the expected list proves that the
    // cached summary is gone while both purchases remain.
    expect((await localforage.keys()).filter((key) => /purchase|summary/.test(key)).sort()).toEqual(kept);
    expect(await localforage.getItem(kept[0])).toContain('"left":true');

    await pupil();
    // Calls the endpoint directly and writes the cookie by hand: the store still holds the first
    // pupil while the device already belongs to the second, as after a sign-in in another tab. The
    // logout may then touch neither token, summary nor purchase.
    const { jwt } = await TestBed.inject(Auth3Api).loginOrg(school, 'otto.finch', '1234', 'pin', 'school');
    document.cookie = `jwt=${jwt}; path=/`;
    await begin('next', 'otto@finch.example');
    await localforage.setItem('subscription', {});
    await auth.logout(20);
    expect(await localforage.keys()).toEqual(expect.arrayContaining(['auth3_summary', 'subscription']));
    expect(await localforage.getItem('seat_purchase_pending:next')).not.toContain('left');
    expect(document.cookie).toContain(`jwt=${jwt}`);
  });

  it("takes nobody else's token over when signing in without a connection, and says why it asks again later", async () => {
    await pupil('1234', 'otto.finch');
    await auth.logout(20);
    const { jwt } = await pupil();
    await verifiersWritten();
    reload();
    store.offline = true;
    await pupil();
    // The stored token is this pupil's own and stays usable. For the other pupil it is somebody
    // else's and has to go, which leaves that session without a token.
    expect(await TestBed.inject(JwtService).getJwt()).toBe(jwt);
    await pupil('1234', 'otto.finch');
    expect(await TestBed.inject(JwtService).getJwt()).toBeNull();

    store.offline = false;
    // The first call after the connection is back has no token to send. How it ends is of no
    // interest here, only that it leads to the sign-in page with an explanation.
    await TestBed.inject(QlvoApi)
      .call('read', 'Game', 'playData', {})
      .catch(() => undefined);
    expect(TestBed.inject(Router).url).toBe('/auth');
    expect(TestBed.inject(MessageService).alert).toHaveBeenCalledWith({
      title: '',
      message: { key: 'LOGIN.onlineAgain' },
    });
  });

  it.each([
    ['a pupil', pupil],
    ['a child', () => auth3.loginToOrg(family, 'juno.osterley', '1234', 'pin', 'family')],
    ['a parent', () => auth3.loginWithEmail('parent@osterley.example', 'Parent12')],
    ['a teacher', () => auth3.loginWithEmail('teacher@larkhill.example', 'Teacher1')],
  ])(
    'asks the service whether %s is still signed in, and keeps the page until the answer is read',
    async (_who, enter) => {
      await enter();
      const api = TestBed.inject(QlvoApi);
      expect(await api.endIfOver()).toBe(false);
      expect(store.isLoggedIn).toBe(true);

      // Thirteen hours are enough to end the session of each of the four kinds of user.
      service.advance(13 * 3_600_000);
      // Stands for the alert being closed: until `next` is called the reader has not finished, and
      // the logout must wait.
      const closed = new Subject<void>();
      const { alert } = TestBed.inject(MessageService);
      vi.mocked(alert).mockReturnValueOnce({ afterClosed: () => closed } as unknown as ReturnType<typeof alert>);
      const ended = [api.endIfOver()];
      await vi.waitFor(() => expect(alert).toHaveBeenCalled());
      ended.push(TestBed.inject(LogoutService).logout(15));
      // Gives the second logout a full turn of the event loop, in which it could open an alert of
      // its own. It has to join the one that is waiting.
      await new Promise((resolve) => setTimeout(resolve));
      expect(alert).toHaveBeenCalledOnce();
      expect(store.isLoggedIn).toBe(true);
      closed.next();
      expect(await Promise.all(ended)).toEqual([true, true]);
      expect(store.isLoggedIn).toBe(false);
      expect(TestBed.inject(Router).url).toBe('/auth');
    },
  );

  it('leaves the next session alone when somebody reads only then that the one before is over', async () => {
    await pupil();
    const closed = new Subject<void>();
    const { alert } = TestBed.inject(MessageService);
    vi.mocked(alert).mockReturnValueOnce({ afterClosed: () => closed } as unknown as ReturnType<typeof alert>);
    const ended = TestBed.inject(LogoutService).logout(15);
    await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
    // This logout does not wait for the open alert. When the alert closes at last, the first
    // logout must notice that its session is no longer the current one.
    await auth.logout(20);
    await pupil('1234', 'otto.finch');
    closed.next();
    await ended;
    expect(store).toMatchObject({ isLoggedIn: true, user: { username: 'otto.finch' } });
  });

  it('keeps the session that the same user has begun in another tab before reading that the last one is over', async () => {
    await pupil();
    const closed = new Subject<void>();
    const { alert } = TestBed.inject(MessageService);
    vi.mocked(alert).mockReturnValueOnce({ afterClosed: () => closed } as unknown as ReturnType<typeof alert>);
    const ended = TestBed.inject(LogoutService).logout(15);
    await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
    // Moves the service on by a second, so that the new token is not issued at the same moment as
    // the old. The user is the same in both sessions, so comparing users would not tell them
    // apart.
    service.advance(1000);
    const { jwt } = await TestBed.inject(Auth3Api).loginOrg(school, 'mila.tarn', '1234', 'pin', 'school');
    document.cookie = `jwt=${jwt}; path=/`;
    closed.next();
    await ended;
    expect(store.isLoggedIn).toBe(true);
    expect(document.cookie).toContain(`jwt=${jwt}`);
  });

  it.each([
    ['is told to whoever leaves the game that was being played', false, 1],
    ['is not told again to whoever has read of it beside the results', true, 0],
  ])('the end of a session %s', async (_what, isTold, times) => {
    await pupil();
    const { alert } = TestBed.inject(MessageService);
    vi.mocked(alert).mockClear();
    // Pretends that a game is on screen, which makes `waitsForPage` put the logout off. The spy is
    // removed before `logout` runs, as if the player had left the game.
    const game = vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/game/play/garage');
    const logouts = TestBed.inject(LogoutService);
    expect(logouts.waitsForPage(16, 'expired_token')).toBe(true);
    game.mockRestore();
    logouts.afterPage.update((logout) => logout && { ...logout, isTold });
    await logouts.logout(16, 'expired_token');
    // The alert may come from code that is loaded on demand. Without this wait, the row that
    // expects no alert could pass simply by looking too early.
    await vi.dynamicImportSettled();
    expect(alert).toHaveBeenCalledTimes(times);
  });

  it('asks a pupil without a token to log in again when the service refuses a game that had waited', async () => {
    await pupil();
    await verifiersWritten();
    await auth.logout(20);
    reload();
    store.offline = true;
    await pupil();
    const { id } = store.user!;
    const games = TestBed.inject(OfflineGamesService);
    await games.addPendingGames({ gameName: `s-${Math.floor(Date.now() / 1000)}-0` }, id);
    store.offline = false;
    TestBed.inject(NetworkStatusService).backSince = 0;
    // Injecting the service is enough to set the sending of waiting games going; nothing else is
    // called on it.
    TestBed.inject(PendingGamesService);
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/auth'));
    expect(TestBed.inject(MessageService).alert).toHaveBeenCalledWith({
      title: '',
      message: { key: 'LOGIN.onlineAgain' },
    });
    // The refusal must not cost the pupil the game: it stays queued under the user's id.
    expect(await games.pendingGames(id)).toContain('"s-');
  });

  it('signs in on a device that keeps nothing', async () => {
    // Reading and writing both fail, so the sign-in may neither depend on a stored value nor let a
    // failed write stop it.
    vi.spyOn(localforage, 'setItem').mockRejectedValue(new Error('QuotaExceededError'));
    vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('blocked'));
    await pupil();
    expect(store.isLoggedIn).toBe(true);
  });

  it('learns who belongs to a family before its first member makes room for the next, and never holds anybody up', async () => {
    const enter = () => auth3.loginWithEmail('parent@osterley.example', 'Parent12');
    const signedIn: boolean[] = [];
    // Notes whether somebody was still signed in at the moment of the call, because the list has
    // to be loaded before the logout clears the session.
    host.learnFamily.mockImplementation(async () => void signedIn.push(store.isLoggedIn));
    await auth3.loginToOrg(family, 'juno.osterley', '1234', 'pin', 'family');
    await auth.logout(100, 'switch_family');
    // The child's logout does not ask for the list; the parent's below does.
    expect(signedIn).toEqual([]);

    await enter();
    await auth.logout(100, 'switch_family');
    expect(signedIn).toEqual([true]);

    await enter();
    // An empty list counts as known, so the family is not loaded again and the count stays at one.
    TestBed.inject(FamilyStore).users = [];
    await auth.logout(100, 'switch_family');
    expect(signedIn).toHaveLength(1);

    await enter();
    // A failing read may cost the list, but the logout still has to finish and take `loading`
    // back.
    vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('blocked'));
    await auth.logout(100, 'switch_family');
    expect(store).toMatchObject({ isLoggedIn: false, loading: false });
  });

  it('leaves no secret behind after a logout, and the games that wait for the server', async () => {
    const { jwt } = await pupil();
    // Signs in a second time by password, so that both kinds of secret have passed through the
    // device before the search for them.
    await auth3.loginToOrg(school, 'mila.tarn', 'Guitar12', 'pw', 'school');
    await verifiersWritten();
    await localforage.setItem('7_gamespending', '[{}]');
    await localforage.setItem('paid_renewal_201', '{}');
    await localforage.setItem('lang', { code: 'de-DE' });
    await TestBed.inject(AppInfoService).initDeviceId();
    expect(await auth.logout(20, 'manual_logout_uw')).toBe(true);
    expect(TestBed.inject(Router).url).toBe('/auth/logout');
    expect(store).toMatchObject({ isLoggedIn: false, user: null, ready: true });

    // The verifier outlives an ordinary logout, since signing in offline depends on it; `reset`
    // below removes it.
    expect(await localforage.keys()).toContain('qlvo_pw_mila.tarn_101');
    const kept: string[] = [document.cookie, JSON.stringify(localStorage)];
    await localforage.iterate((value) => void kept.push(JSON.stringify(value)));
    // The PIN is looked for with its quotation marks, so that the same digits inside a longer
    // number do not count as a find.
    for (const secret of [jwt!, 'Guitar12', '"1234"']) expect(kept.join()).not.toContain(secret);

    await TestBed.inject(LogoutService).reset();
    expect((await localforage.keys()).sort()).toEqual(['7_gamespending', 'did1', 'did2', 'lang', 'paid_renewal_201']);
  });
});
