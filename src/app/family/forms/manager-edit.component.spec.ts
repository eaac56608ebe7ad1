import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { ManagerEditComponent } from './manager-edit.component';

describe('an adult who changes their own address', () => {
  it.each([
    [7, 'new@home.example'],
    [8, 'old@home.example'],
  ])('is known by it at once, also after a reload; member %i leaves user 7 with %s', async (id, known) => {
    const clear = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: SummaryCache, useValue: { clear } },
        { provide: UserApi, useValue: { editTeacher: async () => ({}) } },
      ],
    });
    const store = TestBed.inject(AppStore);
    Object.assign(store, { isFamily: true, user: { id: 7, email: 'old@home.example', coins: 3 } });
    const { componentRef, componentInstance: form } = TestBed.createComponent(ManagerEditComponent);
    componentRef.setInput('user', { id, first_name: 'Clara', last_name: 'Home', email: 'new@home.example' });
    await form['save']();
    expect(store.user).toMatchObject({ email: known, coins: 3 });
    expect(clear).toHaveBeenCalledTimes(Number(id === 7));
  });
});
