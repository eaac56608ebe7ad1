/*
 * Checks the rules of a session at two levels: functions that turn server answers into records and
 * settings, and the real session services working on the injected store and on localforage. The
 * endpoint APIs, the message dialogs and the session host are replaced; the mocks live outside the
 * tests, so their calls and the database are cleared before each one. Tests of the services put
 * user and organisation into the store first, because the services read them from there. Rules
 * that depend on time run on fake timers, which are taken back after each test.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { defer, firstValueFrom, of } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AppStore } from '#app/core/state/app.store';
import { defaultUserSettings } from '#app/core/state/user-settings';
import { MessageService } from '#app/kit/dialogs/message.service';
import { AuthService } from '#app/core/session/auth.service';
import {
  buildTeacherClasses,
  buildUser,
  buildUserStats,
  mergeUserSettings,
  processRoles,
  studioGames,
} from './build-records';
import { DeviceHeartbeatService } from '#app/core/session/device-heartbeat.service';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { hasProduct, orgProductInfo } from './org-products';
import { SessionHost } from '#app/core/session/session-host';
import type { LegacyLoginReply, UserRecord } from './session-records';

const alert = vi.fn();
const api = { hb: vi.fn(), logout: vi.fn(async () => undefined) };
/**
 * The cast widens the type, so that a later test can make the same mock answer with a full reply
 * instead of null.
 */
const legacyApi = { loginInfo: vi.fn(() => of(null as LegacyLoginReply | null)) };
/**
 * The rest parameter gives the recorded calls a type with any number of texts, which lets a test
 * read the third one by index.
 */
const log = { record: vi.fn(() => of(null)), recordNoUser: vi.fn((..._texts: string[]) => of(null)) };
const minutes = 60_000;

describe('rules of a session', () => {
  let store: AppStore;
  let auth: AuthService;

  beforeEach(async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.clearAllMocks();
    // What one test saves, such as `last_active` or an offline copy of a user, would otherwise
    // change the outcome of the next.
    await localforage.clear();
    // The catch-all route accepts any address, so a logout can really navigate and its target can
    // be read from the router.
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideRouter([{ path: '**', children: [] }]),
        {
          provide: SessionHost,
          useValue: { routeAfterAuth: async () => undefined, useUserSettingLanguage: async () => undefined },
        },
        { provide: MessageService, useValue: { alert } },
        { provide: Auth3Api, useValue: api },
        { provide: AuthApi, useValue: legacyApi },
        { provide: LogApi, useValue: log },
      ],
    });
    store = TestBed.inject(AppStore);
    auth = TestBed.inject(AuthService);
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  describe('records', () => {
    it('reads roles by id or name, and histories newest first', () => {
      // The text '3' counts as id 3, 'Manager' is looked up as id 2, and 9 matches no role and is
      // dropped.
      expect(processRoles(['3', 'Manager', 9]).map(({ id }) => id)).toEqual([3, 2]);
      // JavaScript lists whole-number keys in ascending order, so 300 coming first shows a
      // deliberate reordering. `String` is passed as the formatter, hence `when` is the timestamp
      // as text.
      expect(studioGames({ '100': '12', '300': 7 }, String)).toEqual([
        { score: 7, when: '300', timestamp: 300 },
        { score: 12, when: '100', timestamp: 100 },
      ]);
    });

    it('cleans and sorts the classes', () => {
      // The lock is sent as the text '0', which is truthy in JavaScript: a bare truth test would
      // lock the class. The cast gets this value past the declared type.
      const classOf = (id: number, name: string) => ({
        id,
        name,
        type: 'maths' as const,
        userCount: 1,
        hasShopLock: '0' as never,
      });
      const bands = buildTeacherClasses([
        classOf(1, 'Class 10'),
        { ...classOf(2, 'class 2'), userCount: 0 },
        classOf(3, 'R&amp;amp;D 1'),
      ]);
      // A plain text sort would put 'Class 10' before 'class 2', so case is ignored and numbers
      // compare by value. The third name was escaped twice and needs two rounds: `&amp;amp;`
      // becomes `&amp;`, then `&`. The class without users stays in the list.
      expect(bands.map(({ name }) => name)).toEqual(['class 2', 'Class 10', 'R&D 1']);
      expect(bands[0]).toMatchObject({ hasShopLock: false, band_type: 'maths' });
    });

    it('keeps the product block of the answer, which is filled afterwards', () => {
      const qlvo = { coins: 3, settings: {} };
      expect(buildUser({ id: 1, role: 3, qlvo })).toMatchObject({ firstName: '', activeTables: [], coins: 3 });
      // `toBe` asks for the same object, not an equal one: a copy would miss whatever is written
      // into the block later.
      expect(buildUser({ id: 1, role: 3, qlvo }).qlvo).toBe(qlvo);
    });

    // Each row holds what is sent and then the expected coins, speed and tables. Zero coins must
    // stay 0 and not turn into null, '-' means no speed, and absent tables become an empty list.
    it.each([
      ['as text', { coins: '120', vorlspeed: '3.4', activeTables: '2,3,12' }, [120, 3.4, [2, 3, 12]]],
      ['as a list', { coins: 0, vorlspeed: '-', activeTables: [4] }, [0, null, [4]]],
      ['not at all', { coins: null, vorlspeed: null, activeTables: null }, [null, null, []]],
    ])('takes figures and tables that come %s', (_how, sent, [coins, speed, tables]) => {
      const user = { id: 1, role: 3 as const, qlvo: sent as never };
      expect(buildUserStats(user)).toMatchObject({ coins, vorlSpeed: speed });
      expect(buildUser(user)).toMatchObject({ average_time: speed, activeTables: tables });
    });

    // Columns are the saved settings, the changes to the current ones, whether the user is staff,
    // and the result. A current true wins over a saved false, while a saved false holds against
    // unchanged defaults. Staff get size 14 even with 40 saved, and the broken JSON '{' gives
    // undefined instead of an exception.
    it.each([
      [
        'keeps what the sign-in page switched on',
        { hideClock: false },
        { hideClock: true },
        false,
        { hideClock: true },
      ],
      ['lets a saved no stand', { animatedGameCountdown: false }, {}, false, { animatedGameCountdown: false }],
      [
        'gives staff their own text size',
        { fontSize: 40, colourBlind: true },
        {},
        true,
        { fontSize: 14, colourBlind: false },
      ],
      ['survives damaged filters', { mtcTrustFilters: '{' }, {}, false, { mtcTrustFilters: undefined }],
    ])('%s', (_what, saved, current, staff, expected) => {
      expect(mergeUserSettings(saved, { ...defaultUserSettings(), ...current }, staff)).toMatchObject(expected);
    });

    it('finds the subscription in use among those that overlap', () => {
      // Writes a day relative to today as dd-mm-yyyy, so the rows keep their place around the
      // present whenever the test runs. On 14 January, an offset of -5 gives 09-01 and the year.
      const day = (offset: number) => {
        const date = new Date(Date.now() + offset * 86_400_000);
        return [date.getDate(), date.getMonth() + 1, date.getFullYear()]
          .map((part) => String(part).padStart(2, '0'))
          .join('-');
      };
      const row = (plan_id: string, from: number, to: number) => ({
        plan_id,
        service: '1',
        start_date: day(from),
        expiry_date: day(to),
        expiry_date_ts: to,
      });
      // 'now' (-50 to 30) and 'next' (-5 to 300) both cover today. The one that began and ends
      // earlier is current; the other is listed as upcoming although it has begun.
      const { products } = orgProductInfo([row('old', -99, -9), row('next', -5, 300), row('now', -50, 30)], []);
      expect(products.qlvo).toMatchObject({
        current: { plan_id: 'now' },
        upcoming: [{ plan_id: 'next' }],
        past: [{ plan_id: 'old' }],
      });
      // `subscription` follows the row that lasts longest, 300 days ahead, and not the current
      // one.
      expect(products.qlvo?.subscription?.id).toBe('next');
      // The last argument says whether the user is an admin; that alone doesn't grant a product
      // for which the organisation has no row.
      expect([hasProduct(products, 'qlvo', false), hasProduct(products, 'cogwick', true)]).toEqual([true, false]);
    });
  });

  describe('curfew', () => {
    // Despite the field name, the two times bound the hours in which pupils may come in, not those
    // in which they are kept out.
    const curfewOf = (startTime: string, endTime: string) => ({
      id: 1,
      tzLocation: 'Europe/London',
      curfew: { active: 1, startTime, endTime },
    });

    // From 22:00 to 06:00 the hours run over midnight, so 23:00 and 05:00 are both inside and
    // 12:00 is outside. Equal times leave no open hours at all.
    it.each([
      ['08:00', '15:30', '07:59', true],
      ['08:00', '15:30', '09:00', false],
      ['08:00', '15:30', '15:31', true],
      ['22:00', '06:00', '23:00', false],
      ['22:00', '06:00', '05:00', false],
      ['22:00', '06:00', '12:00', true],
      ['09:00', '09:00', '09:30', true],
    ])('from %s to %s keeps pupils out at %s: %s', (start, end, now, outside) => {
      // In January, London time equals UTC, so the time written with Z is also the school's local
      // time.
      vi.useFakeTimers({ now: new Date(`2026-01-14T${now}:00Z`) });
      expect(auth.checkIfOutsideCurfewInOfflineMode(curfewOf(start, end))).toBe(outside);
    });

    it('ends the session at the first change of page after it, and says until when', async () => {
      vi.useFakeTimers({ now: new Date('2026-01-14T15:00:00Z') });
      // Organisation and `offline` must be set before the sign-in is emitted, because the service
      // works out the end of hours at that moment. Offline it does so synchronously, which is why
      // the check can follow at once.
      store.org = curfewOf('08:00:00', '15:30:00');
      store.user = { id: 1 };
      store.offline = true;
      store.isLoggedIn$.next(true);
      expect(auth.checkExpiredCurfewTime()).toBe(false);
      // From 15:00 this leads to 15:31, one minute past the end.
      vi.advanceTimersByTime(31 * minutes);
      expect(auth.checkExpiredCurfewTime()).toBe(true);
      // The first positive check forgets the end of hours before it starts the logout, so a
      // further change of page doesn't start a second one.
      expect(auth.checkExpiredCurfewTime()).toBe(false);
      vi.useRealTimers();
      // The check doesn't wait for the logout it starts, so the test polls for its message, in
      // real time.
      await vi.waitFor(() => expect(alert).toHaveBeenCalledOnce());
      expect(api.logout).toHaveBeenCalledWith('curfew');
    });
  });

  describe('logout', () => {
    it.each([
      [15, '/auth'],
      [20, '/auth/logout'],
      ['multidevice', '/auth/logout'],
    ] as const)('with %s leads to %s', async (code, page) => {
      await TestBed.inject(LogoutService).logout(code);
      expect(TestBed.inject(Router).url).toBe(page);
    });

    // Four minutes away is still active and six is not. The last call has the same six minutes but
    // isn't for a school, so the limit doesn't apply.
    it('counts a school app left for over five minutes as inactive', async () => {
      const logout = TestBed.inject(LogoutService);
      store.isMobileBuild = true;
      await localforage.setItem('last_active', Date.now() - 4 * minutes);
      expect(await logout.checkInactiveUser(true)).toBe(false);
      await localforage.setItem('last_active', Date.now() - 6 * minutes);
      expect(await logout.checkInactiveUser(true)).toBe(true);
      expect(await logout.checkInactiveUser(false)).toBe(false);
    });
  });

  describe('heartbeat', () => {
    let heartbeat: DeviceHeartbeatService;
    beforeEach(() => {
      // `setImmediate` stays real on purpose: `pass` needs it to let database work finish while
      // the clock is held.
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
      vi.spyOn(window, 'alert').mockReturnValue();
      heartbeat = TestBed.inject(DeviceHeartbeatService);
      TestBed.inject(AppInfoService).deviceId = 'here';
      store.user = { id: 7 };
      store.isStudent = true;
    });
    // Moves the fake clock, then yields for 20 real turns, so that a beat has finished and set its
    // next timer before the test moves on.
    const pass = async (seconds: number) => {
      await vi.advanceTimersByTimeAsync(seconds * 1000);
      // A beat also reads and writes the database, whose timers are real.
      for (let turn = 0; turn < 20; turn++) await new Promise((resolve) => setImmediate(resolve));
    };

    it('beats at the pace of the server, also after a failure, and stops when told', async () => {
      // The first beat comes 30 seconds after the start. The answer '20', sent as text, sets the
      // next at 20 seconds; the failed one keeps that pace, and the third receives 0, which ends
      // the series.
      api.hb
        .mockResolvedValueOnce({ hb: '20', did: 'here' })
        .mockRejectedValueOnce(new Error())
        .mockResolvedValue({ hb: 0 });
      await heartbeat.start();
      await pass(29);
      expect(api.hb).not.toHaveBeenCalled();
      await pass(1);
      await pass(20);
      await pass(20);
      expect(api.hb).toHaveBeenCalledTimes(3);
      await pass(500);
      expect(api.hb).toHaveBeenCalledTimes(3);
    });

    it('stays off for a day after 999', async () => {
      api.hb.mockResolvedValue({ hb: 999, did: 'here' });
      await heartbeat.start();
      await pass(30);
      await heartbeat.start();
      // Were 999 a pace in seconds, another beat would fall within these 2000, and the repeated
      // start would add one after 30.
      await pass(2000);
      expect(api.hb).toHaveBeenCalledTimes(1);
      await pass(86_400);
      await heartbeat.start();
      await pass(1000);
      expect(api.hb).toHaveBeenCalledTimes(2);
    });

    it('gives way to another device, and never runs for a family', async () => {
      api.hb.mockResolvedValue({ hb: 20, did: 'elsewhere' });
      store.isFamily = true;
      await heartbeat.start();
      await pass(60);
      expect(api.hb).not.toHaveBeenCalled();
      store.isFamily = false;
      await localforage.setItem('did1', 1);
      store.org = { id: 31 };
      Object.assign(environment, { heartbeatLogOrgIds: [31] });
      const logged = vi.fn(() => null);
      // `defer` runs `logged` only on subscription, so its count proves that the log request was
      // really sent and not just created.
      log.record.mockReturnValue(defer(async () => logged()));
      await heartbeat.start();
      await pass(60);
      expect(store.disabled).toBe(true);
      // With a pace of 20, a second beat would fall at 50 seconds, within the 60 passed. A single
      // alert shows that the first foreign device id ended the series.
      expect(window.alert).toHaveBeenCalledOnce();
      expect(logged).toHaveBeenCalledOnce();
    });
  });

  describe('legacy sign-in', () => {
    // The class settings are JSON text that holds the tables as JSON text again, so they are
    // parsed twice to reach [2, 3].
    const reply: LegacyLoginReply = {
      user: {
        id: 7,
        first_name: 'Mila',
        last_name: 'Tarn',
        username: 'mila',
        roles: ['3'],
        average_time: '-',
        coins: 5,
        bands: [{ id: 1, type: 'maths', name: 'R&amp;D', settings: '{"tables":"[2,3]"}' }],
        pin: '1234',
      } as UserRecord,
      organisation: { id: 1, type: 's' },
    };

    it('fills the store, and leaves nobody the permissions of the user before', async () => {
      // Starts with a list, so that null afterwards proves the clearing. The organisation has no
      // `subscriptions`, which is the case in which `hasQLVO` is set to true without looking at
      // products.
      store.permissions = [];
      await auth.userLoggedIn(reply);
      expect(store).toMatchObject({
        isLoggedIn: true,
        isStudent: true,
        ready: true,
        permissions: null,
        org: { hasQLVO: true },
        userStats: { vorlSpeed: null, coins: 5 },
        studentMaths: { name: 'R&D', tables: [2, 3] },
      });
    });

    it('records a failure without its secrets', async () => {
      const logout = TestBed.inject(LogoutService);
      const reset = vi.spyOn(logout, 'resetV2').mockResolvedValue();
      vi.spyOn(auth, 'userLoggedIn').mockRejectedValue(new Error('broken'));
      legacyApi.loginInfo.mockReturnValue(of(reply));
      // `login2` does nothing until subscribed to. It catches the failure, logs it and resets the
      // session, so this promise resolves instead of rejecting.
      await firstValueFrom(auth.login2(null, false, { jwt: 'secret', page: 'sso' }));
      const text = log.recordNoUser.mock.calls[0][2];
      expect(text).toContain('broken');
      expect(text).toContain('sso');
      // The pin comes from the reply and the token from the caller's context: both parts of the
      // logged text must be stripped.
      expect(text).not.toMatch(/1234|secret/);
      expect(reset).toHaveBeenCalledOnce();
    });

    it('lets a family member in without a connection by the right secret', async () => {
      const offline = TestBed.inject(OfflineModeService);
      const organisation = { id: 9, type: 'f' as const };
      const parent = { ...reply, organisation, user: { ...reply.user!, email: 'Ada@home.example', roles: [2] } };
      store.isFamily = true;
      await offline.updateOfflineMode(parent, 'Parent12');
      // The copy is found under the lower-case address although the record has a capital in it,
      // and neither password nor pin may be readable there.
      expect(JSON.stringify(await localforage.getItem('ada@home.example_family'))).not.toMatch(/Parent12|1234/);
      const tryWith = (secret: object) =>
        offline.loginOffline({ email: 'ada@home.example', family: organisation, ...secret }, 'family');
      // A wrong password and a wrong pin give the same answer, while a user without a copy on this
      // device gets a general error with status 0. Success returns undefined.
      expect(await tryWith({ password: 'wrong' })).toEqual({ password: true });
      expect(await tryWith({ pin: '4321' })).toEqual({ password: true });
      expect(await offline.loginOffline({ username: 'nobody', pin: '1' }, 'family')).toEqual({
        general: { status: 0 },
      });
      expect(await tryWith({ pin: '1234' })).toBeUndefined();
      expect(store).toMatchObject({ isLoggedIn: true, isFamily: true, isManager: true });
    });
  });
});
