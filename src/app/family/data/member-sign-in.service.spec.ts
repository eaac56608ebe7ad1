/*
 * Runs MemberSignInService against fake collaborators, with only AppStore left real. The online
 * login is made to fail as unreachable, and the faked connection check then decides which way the
 * service goes on. The outcome is read from the promise of signIn and from the number of offline
 * logins.
 */
import { TestBed } from '@angular/core/testing';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { Auth3Service } from '#app/core/session/auth3.service';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { FamilyStore } from '#app/core/storage/family.store';
import { FamilyService } from './family.service';
import { MemberSignInService } from './member-sign-in.service';

describe('a member whose sign-in gets no answer', () => {
  // The same object is thrown and later compared with toBe, so a wrapped or copied failure would
  // not pass.
  const unreached = { status: 0 };
  // Without an e-mail address, signInOnline goes through loginToOrg, the one login that the fake
  // Auth3Service has.
  const learner = { id: 5, first_name: 'Juno', last_name: 'Osterley', username: 'juno' };

  it.each([
    ['is let in by the device while the connection is gone', true],
    ['is told so while there is one', false],
  ])('%s', async (_what, isGone) => {
    const loginOffline = vi.fn(async () => undefined);
    // The flag changes only when isOffline runs this check, after the online attempt has failed.
    const checkOfflineState = async () => void (TestBed.inject(AppStore).offline = isGone);
    TestBed.configureTestingModule({
      providers: [
        { provide: Auth3Service, useValue: { loginToOrg: () => Promise.reject(unreached) } },
        { provide: OfflineModeService, useValue: { checkOfflineState, loginOffline } },
        { provide: LogoutService, useValue: { clearSession: async () => undefined } },
        { provide: FamilyStore, useValue: { activeOrg: { id: 201, type: OrgKind.Family }, me: Promise.resolve(null) } },
        { provide: FamilyApi, useValue: {} },
        { provide: FamilyService, useValue: {} },
        { provide: LogApi, useValue: {} },
      ],
    });
    const entered = TestBed.inject(MemberSignInService).signIn(learner, { pin: '1234' });
    await (isGone ? expect(entered).resolves.toBeUndefined() : expect(entered).rejects.toBe(unreached));
    expect(loginOffline).toHaveBeenCalledTimes(Number(isGone));
  });
});
