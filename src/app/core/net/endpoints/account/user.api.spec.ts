/*
 * These table-driven tests run `UserApi.setTables` against a stubbed `QlvoApi` whose `post`
 * returns a prepared stream: an answer, an empty stream, a lost connection or a refusal. They
 * check what the caller gets and whether the summary cache was touched.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { EMPTY, of, throwError } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';
import { playKey } from '#app/core/storage/play2.store';
import { UserApi } from './user.api';

describe('setting a pupil’s tables', () => {
  // Has no `status: 0`, so it must count as a refusal by the server and not as a missing
  // connection.
  const refused = { name: 'ERROR', status: 'notAllowed' };

  it.each([
    { what: 'saved', reply: of({ ok: true }), result: { ok: true }, cached: true },
    { what: 'offline', reply: EMPTY, result: { last_played_at: 5 }, cached: false },
    {
      what: 'without connection',
      reply: throwError(() => ({ status: 0 })),
      result: { last_played_at: 5 },
      cached: false,
    },
    { what: 'refused', reply: throwError(() => refused), failure: refused, cached: false },
  ])('$what', async ({ reply, result, failure, cached }) => {
    const updateActiveTables = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: QlvoApi, useValue: { post: () => reply } },
        { provide: SummaryCache, useValue: { updateActiveTables } },
      ],
    });
    TestBed.inject(AppStore).user = { id: 7 };
    // The fallback reads these settings from storage, so the key carries the id of the user set in
    // the store, 7.
    await localforage.setItem(playKey(7, 'userGigSettings'), { last_played_at: 5 });
    const set = TestBed.inject(UserApi).setTables([2, 3], 7);
    // `toBe` demands the very same object: the refusal must reach the caller unwrapped.
    if (failure) await expect(set).rejects.toBe(failure);
    else expect(await set).toEqual(result);
    // Tables that the server hasn't confirmed must not get into the cached summary.
    expect(updateActiveTables).toHaveBeenCalledTimes(cached ? 1 : 0);
  });
});
