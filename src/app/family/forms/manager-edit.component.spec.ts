/*
 * Saves the form for adults with a new address, against stubbed services, and checks the store,
 * the cache and the record that is sent. User 7 is signed in, so the first row edits their own
 * record and the second somebody else's.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { ManagerEditComponent } from './manager-edit.component';

describe('an adult who changes their own address', () => {
  it.each([
    [7, 'new@home.example'],
    [8, 'old@home.example'],
  ])('is known by it at once, also after a reload; member %i leaves user 7 with %s', async (id, known) => {
    const [clear, editTeacher] = [vi.fn(), vi.fn()];
    const user = { id, first_name: 'Clara', last_name: 'Home', email: 'old@home.example' };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: SummaryCache, useValue: { clear } },
        { provide: UserApi, useValue: { editTeacher } },
        { provide: FamilyApi, useValue: { adults: async () => [{ ...user, last_name: 'Marlow' }] } },
      ],
    });
    const store = TestBed.inject(AppStore);
    // The form knows nothing of coins. They show that a save merges into the stored user instead
    // of replacing it.
    Object.assign(store, { isFamily: true, user: { id: 7, email: 'old@home.example', coins: 3 } });
    const { componentRef, componentInstance: form } = TestBed.createComponent(ManagerEditComponent);
    // The form is built from this input when it is first read, so the input must be set before.
    componentRef.setInput('user', user);
    form['form']().patchValue({ email: 'new@home.example' });
    await form['save']();
    expect(store.user).toMatchObject({ email: known, coins: 3 });
    // One call for the user's own record, none for another's.
    expect(clear).toHaveBeenCalledTimes(Number(id === 7));
    // Somebody else has changed the name since the form was opened.
    const sent = expect.objectContaining({ email: 'new@home.example', last_name: 'Marlow' });
    // The typed address wins over the loaded one, while the untouched last name comes from the
    // latest record.
    expect(editTeacher).toHaveBeenCalledWith(sent, expect.anything());
  });
});
