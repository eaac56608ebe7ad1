/*
 * Runs the whole move of the transfer page against faked services and a real store, and checks
 * which messages appear and whether the pupil ends signed in. Each case gives `teleport` the reply
 * to the move and an observable for the switch of school. Where that observable is built with
 * `defer`, its body runs only when the page subscribes, so a case can change the store in the
 * middle of the move.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { defer, type Observable, of, throwError } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import type { UserRecord } from '#app/core/session/account/session-records';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { TransferComponent } from './transfer.component';

describe('a pupil who has teleported', () => {
  const login = { user: { id: 1 } };

  // The columns are the title, the reply to the move, the outcome of the switch, the last parts of
  // the message keys in order, and whether the pupil ends signed out.
  it.each([
    ['goes on in the new school', { orgId: 9 }, of({ login }), ['message'], false],
    ['signs in again when the switch fails', { orgId: 9 }, throwError(() => 503), ['loggedOutMessage'], true],
    [
      'is told a new user name first',
      { newName: 'mila2', logout: true },
      of({}),
      ['usernameChangedMessage', 'loggedOutMessage'],
      true,
    ],
  ])('%s', async (_what, reply, switched, told, signedOut) => {
    const { alerts, auth, reset } = await teleport(reply, switched);
    expect(alerts).toEqual(told);
    // The flag becomes a count of calls: true asks for one logout and no reset, false for no
    // logout and one reset.
    expect(auth.logout).toHaveBeenCalledTimes(Number(signedOut));
    expect(reset).toHaveBeenCalledTimes(Number(!signedOut));
  });

  it('keeps the language, and the move counts for no logout', async () => {
    const seen = vi.fn();
    // Runs after the code is accepted and before the page resets the store, so the Arabic set here
    // is what the reset must not lose.
    const switched = defer(() => {
      const store = TestBed.inject(AppStore);
      store.languageSettings = { ...store.languageSettings, code: 'ar-SA' };
      store.isLoggedIn$.subscribe(seen);
      return of({ login });
    });
    await teleport({ orgId: 9 }, switched);
    expect(TestBed.inject(AppStore).languageSettings.code).toBe('ar-SA');
    expect(seen).not.toHaveBeenCalledWith(false);
  });

  it('stays signed out when the new school answers after the logout', async () => {
    const late = defer(() => {
      TestBed.inject(AppStore).user = null;
      return of({ login });
    });
    const { alerts, auth } = await teleport({ orgId: 9 }, late);
    expect(auth.userLoggedIn).not.toHaveBeenCalled();
    expect(alerts).toEqual([]);
  });
});

async function teleport(reply: object, switched: Observable<unknown>) {
  const auth = { logout: vi.fn(), userLoggedIn: vi.fn(), checkCurrentUser: () => of(true) };
  const alerts: string[] = [];
  // Keeps the last part of the key. It returns undefined, so the page has no dialog to wait for
  // after a new user name.
  const alert = ({ message }: { message: { key: string } }) => void alerts.push(message.key.split('.').at(-1)!);
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AuthService, useValue: auth },
      { provide: AuthApi, useValue: { switchOrg: () => switched } },
      { provide: BandService, useValue: { teleport: () => of(reply) } },
      { provide: MessageService, useValue: { alert } },
      { provide: OrgApi, useValue: { getTeleportationSetting: async () => ({ disabled: false }) } },
    ],
  });
  const store = TestBed.inject(AppStore);
  // Must be set before the move, which notes this id at its start to tell later whether the pupil
  // is still here.
  store.user = { id: 1 } as UserRecord;
  // The spy counts the calls but still lets the real reset run.
  const reset = vi.spyOn(store, 'reset');
  const page = TestBed.createComponent(TransferComponent).componentInstance;
  // Brackets reach the protected members. The code needs exactly five characters, or the page
  // returns without asking for the move.
  page['code'].set('ACDEF');
  await page['transfer']();
  return { alerts, auth, reset };
}
