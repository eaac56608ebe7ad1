/*
 * Runs the token store, the API clients and the summary cache together, with real storage and
 * cookies but a simulated HTTP backend. Tokens are saved first, then a call is started, its
 * request is caught and answered, and the promise is checked last. Cookies and storage are shared
 * by the tests, so each one starts by emptying them.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { LoginSummary } from '#app/core/session/account/session-records';
import { RoleId } from '#app/core/state/codes';
import { MessageService } from '#app/kit/dialogs/message.service';
import type { JwtClaims } from './jwt-claims';
import { JwtService } from './jwt.service';
import { NestService } from './nest.service';
import { QlvoApi } from './qlvo.api';
import { SummaryCache } from './summary-cache';

/**
 * Only the middle part carries claims. The padding is cut off because the parts of a JWT are
 * written without it.
 */
const tokenOf = (claims: JwtClaims) => `e30.${btoa(JSON.stringify(claims)).replace(/=/g, '')}.x`;
/**
 * The exp claim counts seconds, whereas Date.now() gives milliseconds.
 */
const inAnHour = () => Math.floor(Date.now() / 1000) + 3600;

describe('tokens and the user API', () => {
  const alert = vi.fn();
  let jwt: JwtService;
  let http: HttpTestingController;

  beforeEach(async () => {
    await localforage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: MessageService, useValue: { alert } },
      ],
    });
    jwt = TestBed.inject(JwtService);
    http = TestBed.inject(HttpTestingController);
    // Emptying localforage leaves cookies in place, so the tokens of both names are cleared
    // through the service.
    await jwt.clearJwt();
    await jwt.clearJwt('cogwick');
  });
  afterEach(() => vi.restoreAllMocks());

  // A request goes out only after some asynchronous steps, so this tries until it is there.
  // expectOne also throws when several match, which proves that callers share one request.
  const request = (part: string) => vi.waitFor(() => http.expectOne(({ url }) => url.includes(part)));

  it('keeps tokens as cookies, in the page when those are refused, and in the phone apps in storage', async () => {
    const token = tokenOf({ sub: 1, exp: inAnHour() });
    await jwt.saveJwt(token);
    expect(document.cookie).toContain(`jwt=${token}`);
    await jwt.saveJwt('other', 'cogwick');
    expect(jwt.jwt).toBe(token);
    await jwt.clearJwt();
    expect([await jwt.getJwt(), await jwt.getJwt('cogwick'), jwt.jwt]).toEqual([null, 'other', null]);

    // With the cookies reading as empty, the token can only come from what the page itself
    // remembers.
    const cookies = vi.spyOn(document, 'cookie', 'get').mockReturnValue('');
    await jwt.saveJwt(token);
    expect(await jwt.getJwt()).toBe(token);
    cookies.mockRestore();

    TestBed.inject(AppInfoService).appType = 'mobileApp';
    await jwt.saveJwt('phone');
    expect([await jwt.getJwt(), await localforage.getItem('jwt')]).toEqual(['phone', 'phone']);
    // An embedded token is given whichever name is asked for.
    jwt.setEmbeddedJwt('embedded');
    expect(await jwt.getJwt('cogwick')).toBe('embedded');
  });

  it('takes no late renewal once another user has signed in in another tab, nor the other’s token for its own', async () => {
    const [parent, child] = [1, 2].map((sub) => tokenOf({ sub, exp: inAnHour() }));
    await jwt.saveJwt(parent);
    await jwt.saveJwt('of the parent', 'cogwick');
    // Written past the service, as another tab would do it, so the service still holds the
    // parent's token.
    document.cookie = `jwt=${child}; path=/`;
    // The renewal names the token and session it began with. It must leave the child's cookie
    // alone.
    await jwt.renewJwt(parent, jwt.session);
    expect(document.cookie).toContain(`jwt=${child}`);
    expect(await jwt.getJwt()).toBeNull();
    // Somebody signs in here after all.
    await jwt.saveJwt(tokenOf({ sub: 3, exp: inAnHour() }));
    // The new sign-in also drops the second token, which belonged to the parent.
    expect(await jwt.getJwt('cogwick')).toBeNull();
  });

  it('sends the token and the client’s own headers with every call', async () => {
    const nest = TestBed.inject(NestService);
    // The next read of storage fails once, and the call must go out all the same.
    vi.spyOn(localforage, 'getItem').mockRejectedValueOnce(new Error('blocked'));
    await jwt.saveJwt('mine');
    const reply = nest.get('laps', { from: 0, open: false, to: null });
    const sent = await request('/user/laps');
    // Null is left out, but 0 and false are real values and are sent as text.
    expect(sent.request.params.toString()).toBe('from=0&open=false');
    expect(sent.request.headers.get('Authorization')).toBe('Bearer mine');
    expect(sent.request.headers.get('dv_client_id')).toBe('');
    expect(sent.request.headers.get('dv-app-service')).toBe('qlvo');
    sent.flush([1]);
    expect(await reply).toEqual([1]);
  });

  // The caller's errorMsg goes before the server's words, and silent suppresses both. Status 0
  // means that no answer came, so its message is not shown.
  it.each([
    { options: {}, body: { message: 'Taken' }, shown: 'Taken' },
    { options: {}, body: {}, shown: null },
    { options: {}, body: { message: 'Failed to fetch' }, status: 0, shown: null },
    { options: { errorMsg: 'laps.failed' }, body: { message: 'Taken' }, shown: 'laps.failed' },
    { options: { errorMsg: 'laps.failed', silent: true }, body: { message: 'Taken' }, shown: null },
  ])('a failed post with $options shows $shown', async ({ options, body, status = 409, shown }) => {
    alert.mockClear();
    const reply = TestBed.inject(NestService).post('once', 'laps', {}, undefined, options);
    // The expectation is attached before the answer is flushed, so the rejection never goes
    // unhandled.
    const failed = expect(reply).rejects.toMatchObject({ status });
    (await request('/user/laps')).flush(body, { status, statusText: '' });
    await failed;
    expect(alert.mock.calls).toEqual(shown ? [[{ title: '', message: shown }]] : []);
  });

  it('changes the token for the sibling product’s, once for all who ask, and anew for another organisation', async () => {
    const api = TestBed.inject(QlvoApi);
    // The organisation is text here and a number in the token that comes back, and the two must
    // still count as the same.
    await jwt.saveJwt(tokenOf({ oid: '101', exp: inAnHour() }));
    const callers = Promise.all([api.cwJwt(), api.cwJwt(), api.cwJwt()]);
    const own = tokenOf({ orgId: 101, exp: inAnHour() });
    (await request('auth/login-by-token')).flush({ data: { token: own } });
    expect(await callers).toEqual([own, own, own]);
    // No second request is answered here, so this resolves only if the first token was kept.
    expect(await api.cwJwt()).toBe(own);

    // The token kept for 101 does not serve 102, so a new request goes out. An answer without a
    // token must reject.
    await jwt.saveJwt(tokenOf({ oid: 102, exp: inAnHour() }));
    const refused = expect(api.cwJwt()).rejects.toThrow('no token');
    (await request('auth/login-by-token')).flush({ data: {} });
    await refused;
  });

  it('gives the cached login summary back, for the same session and a short time', async () => {
    const cache = TestBed.inject(SummaryCache);
    // Staff would have two minutes, a pupil has a quarter of an hour.
    const user = {
      id: 7,
      role: RoleId.Student,
      qlvo: { coins: 5, vorlspeed: 2, settings: { hugeFont: true } },
    } as const;
    const summary: LoginSummary = { jwt: 'secret', user: { ...user, pin: 'secret' }, org: { id: 101 } };
    const claims = { sub: '7', oid: 101, rid: RoleId.Student, exp: inAnHour() };
    await cache.save(summary, { permissions: [1] });
    // The token and the PIN have the same value, so one search covers both.
    expect(JSON.stringify(await localforage.getItem('auth3_summary'))).not.toContain('secret');

    // Started together, these would overwrite each other's record if the cache did not queue them.
    // NaN is dropped, so coins stay 5, and the change for user 8 does not touch the record of user
    // 7.
    await Promise.all([
      cache.updateUserStats(7, { coins: NaN, vorlSpeed: 1.5 }),
      cache.updateUserSettings(7, { hideClock: true }),
      cache.updateActiveTables(8, [2]),
    ]);
    const block = (await cache.getForJwt(tokenOf(claims)))?.user.qlvo;
    expect(block).toEqual({ coins: 5, vorlspeed: 1.5, settings: { hugeFont: true, hideClock: true } });
    expect(await cache.getExtrasForJwt(tokenOf(claims))).toEqual({ permissions: [1] });

    // Each case alters one claim, which alone must be enough to reject the record.
    for (const other of [{ aid: 1 }, { sub: 8 }, { oid: 102 }, { rid: RoleId.Teacher }]) {
      expect(await cache.getForJwt(tokenOf({ ...claims, ...other }))).toBeNull();
    }
    // 14 minutes are 840,000 ms, below the pupil's limit of 900,000. At 15 minutes the age is no
    // longer less than the limit, so the record has expired.
    const now = Date.now();
    vi.spyOn(Date, 'now').mockReturnValue(now + 14 * 60_000);
    expect(await cache.getForJwt(tokenOf(claims))).not.toBeNull();
    vi.spyOn(Date, 'now').mockReturnValue(now + 15 * 60_000);
    expect(await cache.getForJwt(tokenOf(claims))).toBeNull();
  });
});
