/*
 * Checks that changes to the remembered sign-in are handed to the storage within the calls
 * themselves: nothing is awaited between them and the expectation.
 */
import { TestBed } from '@angular/core/testing';
import { StorageService } from '#app/core/storage/storage.service';
import { RememberedLoginService } from './remembered-login.service';

it('hands over who has signed in before the page can go, with what was chosen a moment ago', async () => {
  const kept = { org: 'school', user: 'student', username: 'mila.tarn' } as const;
  // Never settles, so no later write can depend on an earlier one having finished.
  const setItemAtOnce = vi.fn(() => new Promise<void>(() => undefined));
  const storage = { getItem: () => Promise.resolve(kept), setItemAtOnce };
  TestBed.configureTestingModule({ providers: [{ provide: StorageService, useValue: storage }] });
  const remembered = TestBed.inject(RememberedLoginService);
  // Without a loaded record, `update` would first await `get`, and nothing would be written yet.
  await remembered.get();
  void remembered.update(kept, { pwdType: 'pin' });
  void remembered.rename(kept, 'otto.finch');
  // A pupil who came by a bookmark names no teacher.
  void remembered.rename({ org: 'school', user: 'teacher' }, 'ravi.moss');
  expect(setItemAtOnce).toHaveBeenLastCalledWith('login', { ...kept, pwdType: 'pin', username: 'otto.finch' });
});
