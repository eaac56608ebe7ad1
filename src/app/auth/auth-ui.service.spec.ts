/*
 * Tests how checkExpiredLoginTime decides whether too little of a session is left for a game, and
 * when it signs the user out. The real AuthUiService runs against a fake AuthService, while a spy
 * on JwtService supplies a token made for each case. The clock stands still, so the seconds left
 * are exact.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { AuthUiService } from './auth-ui.service';

describe('before a game', () => {
  const now = 1_800_000_000;
  const auth = { checkExpiredCurfewTime: vi.fn(() => false), logout: vi.fn(async () => true) };
  // Only the middle part carries claims; the other two merely give the token its three-part shape.
  const tokenWith = (claims: object) => `x.${btoa(JSON.stringify(claims))}.x`;

  beforeEach(() => {
    // Only Date is faked, so real timers still run and awaited work can finish.
    vi.useFakeTimers({ now: now * 1000, toFake: ['Date'] });
    // `auth` is shared by all cases, so calls counted in one would otherwise spill into the next.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        provideTranslateService(),
        { provide: AuthService, useValue: auth },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  it('tells a pupil that the school is about to close', async () => {
    // `exp` is in seconds but `curfewExpiryTs` in milliseconds. Here the curfew ends half a second
    // after the token, and the sign-out must still give the curfew as its reason.
    const token = tokenWith({ exp: now + 60, curfewExpiryTs: (now + 60) * 1000 + 500 });
    vi.spyOn(TestBed.inject(JwtService), 'getJwt').mockResolvedValue(token);
    expect(await TestBed.inject(AuthUiService).checkExpiredLoginTime()).toBe(true);
    expect(auth.logout).toHaveBeenCalledExactlyOnceWith(418, 'curfew');
  });

  // Each row ends with the expected result and number of sign-outs. Exactly 300 seconds left is
  // enough, 299 is not.
  it.each([
    ['five minutes left', tokenWith({ exp: now + 300 }), {}, false, 0],
    ['less than five minutes', tokenWith({ exp: now + 299 }), {}, true, 1],
    ['an expired session', tokenWith({ exp: now - 1 }), {}, true, 1],
    ['a session without an end', tokenWith({}), {}, true, 1],
    ['no session', null, {}, true, 1],
    ['no connection', null, { offline: true }, false, 0],
    ['the school closed', tokenWith({ exp: now + 9000 }), { curfew: true }, true, 0],
  ])(
    '%s',
    async (
      _case,
      token,
      { offline = false, curfew = false }: { offline?: boolean; curfew?: boolean },
      ends,
      logouts,
    ) => {
      TestBed.inject(AppStore).offline = offline;
      auth.checkExpiredCurfewTime.mockReturnValue(curfew);
      vi.spyOn(TestBed.inject(JwtService), 'getJwt').mockResolvedValue(token);
      expect(await TestBed.inject(AuthUiService).checkExpiredLoginTime()).toBe(ends);
      expect(auth.logout).toHaveBeenCalledTimes(logouts);
    },
  );
});
