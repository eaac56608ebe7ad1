/*
 * Runs `open` of the service against fakes, on a faked clock, and pairs each reply to the order
 * with a reply to the sign-in. The device's storage refuses in all cases, so a new account must
 * reach its setup without an offline copy.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { of } from 'rxjs';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { NewAccountService } from './new-account.service';
import { registrationForm } from './registration-form';

afterEach(() => vi.useRealTimers());

// Each row gives the reply to the order, the reply to the sign-in and the addresses opened. In the
// third, the order is refused with `{}`, but the sign-in brings a user, so the refusal is dropped
// and the setup opens.
it.each([
  ['the setup of a new account', { org_id: 9 }, { user: {} }, ['/setup']],
  ['the sign-in page when the new account is not let in', { org_id: 9 }, { errorCode: 'locked' }, ['/login']],
  ['the setup also when the card provider was quicker with the order', { errors: {} }, { user: {} }, ['/setup']],
  ['nowhere when the order is refused', { errors: {} }, { errorCode: 'noUser' }, []],
])(
  'leads to %s, whatever the storage says',
  async (_, order: { org_id?: number; errors?: object }, answer, addresses: string[]) => {
    // The clock has to be faked before `open` sets its timer.
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
    const loginUnPw2 = vi.fn(async () => answer);
    const userLoggedIn = vi.fn(async () => undefined);
    const logout = vi.fn();
    const navigateByUrl = vi.fn();
    const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
    TestBed.configureTestingModule({
      providers: [
        provide(AuthApi, { loginInfo: () => of({ user: {} }) }),
        provide(AuthService, { loginUnPw2, userLoggedIn }),
        provide(FamilySubscriptionApi, { subscribeFamily: async () => order }),
        provide(LogoutService, { logout }),
        provide(OfflineModeService, { updateOfflineMode: () => Promise.reject(new Error('Storage is blocked')) }),
        provide(Router, { navigateByUrl }),
      ],
    });
    // Somebody is signed in already; without that, the service would skip the logout before the
    // sign-in page.
    TestBed.inject(AppStore).user = { id: 7 } as AppStore['user'];
    const form = registrationForm();
    form.controls.Parent.patchValue({ email_address: 'ann@home.example', passwords: { password: 'Guitar12' } });
    // Not awaited here, as it can't end before the clock is moved on below.
    const opened = TestBed.inject(NewAccountService).open(form.getRawValue());
    // The service needs three seconds before it lets a new account in.
    await vi.advanceTimersByTimeAsync(2999);
    expect(loginUnPw2).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    // Only a refused order whose sign-in fails too gives its errors back; after any navigation the
    // result is null.
    expect(await opened).toEqual(addresses.length ? null : order.errors);
    expect(loginUnPw2).toHaveBeenCalledWith({ email: 'ann@home.example', password: 'Guitar12', orgId: order.org_id });
    expect(navigateByUrl.mock.calls.flat()).toEqual(addresses);
    expect(userLoggedIn).toHaveBeenCalledTimes(addresses.includes('/setup') ? 1 : 0);
    expect(logout).toHaveBeenCalledTimes(addresses.includes('/login') ? 1 : 0);
  },
);
