import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { BandService } from '#app/core/domain/band.service';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { TransferComponent } from './transfer.component';

describe('a pupil who has teleported', () => {
  const login = { user: { id: 1 } };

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
    const auth = { logout: vi.fn(), userLoggedIn: vi.fn(), checkCurrentUser: () => of(true) };
    const alerts: string[] = [];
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
    const reset = vi.spyOn(TestBed.inject(AppStore), 'reset');
    const page = TestBed.createComponent(TransferComponent).componentInstance;
    page['code'].set('ACDEF');
    await page['transfer']();

    expect(alerts).toEqual(told);
    expect(auth.logout).toHaveBeenCalledTimes(Number(signedOut));
    expect(reset).toHaveBeenCalledTimes(Number(!signedOut));
  });
});
