/*
 * Runs the upload through Angular's HttpClient with an interceptor that answers by itself, so no
 * request leaves the test. Each test sets `status` to choose the reply and reads `addresses` to
 * see where the request went. Store, storage and queue are not replaced, so the tests can check
 * which failures keep a game, in whose queue it lands and when it is taken out.
 */
import { HttpErrorResponse, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, throwError } from 'rxjs';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { ClientInfo } from './game-result';
import { Play2Api } from './play2.api';

describe('the upload of a result', () => {
  let status: number;
  let addresses: string[];
  let store: AppStore;
  let api: Play2Api;
  const reports = { captureCriticalMessage: vi.fn() };
  const copies = { saved: Promise.resolve() };

  beforeEach(async () => {
    addresses = [];
    status = 200;
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ErrorReportService, useValue: reports },
        { provide: StatsCopiesService, useValue: copies },
        provideHttpClient(
          withInterceptors([
            ({ url }) => {
              addresses.push(url);
              // Any status but 200 becomes an error; 0 is how HttpClient reports that no response
              // came.
              return status === 200
                ? of(new HttpResponse({ status, body: 'no JSON' }))
                : throwError(() => new HttpErrorResponse({ status, url }));
            },
          ]),
        ),
      ],
    });
    // Storage is emptied before the store and the API are first injected, so that they don't start
    // with a queue from an earlier test.
    await TestBed.inject(StorageService).clear();
    localStorage.clear();
    store = TestBed.inject(AppStore);
    store.user = { id: 5 };
    api = TestBed.inject(Play2Api);
  });

  // Resolves in both cases: with the body after a success, with the status number after an HTTP
  // failure.
  const submit = (name = 'g-1790000000-0', replay = false) =>
    firstValueFrom(api.submitAnswers('[]', name, 60, undefined, {} as ClientInfo, '1a', null, replay)).catch(
      (failure: HttpErrorResponse) => failure.status,
    );

  // After 503 one game waits in the store, after 422 none; either way the caller gets the error
  // and a report is made.
  it.each([
    [0, 'queued'],
    [401, 'queued'],
    [429, 'queued'],
    [503, 'queued'],
    [400, 'rejected'],
    [422, 'rejected'],
  ])('that ends with %i is %s, wherever it went', async (code, outcome) => {
    status = code;
    vi.spyOn(TestBed.inject(Play2Store), 'gameServerUrl', 'get').mockResolvedValue('https://games.example/save');
    const gigs = vi.fn();
    TestBed.inject(OfflineGamesService).baselineError$.subscribe(gigs);
    expect(await submit('b-1790000000-0')).toBe(code);
    expect(addresses).toEqual(['https://games.example/save']);
    expect(store.pendingGameSaves).toHaveLength(outcome === 'queued' ? 1 : 0);
    // All tests share this mock, so only its latest call is compared.
    expect(reports.captureCriticalMessage).toHaveBeenLastCalledWith(
      `game save: submit failed (HTTP ${code})`,
      expect.objectContaining({ tags: expect.objectContaining({ 'game.save_outcome': outcome }) }),
    );
    expect(api.gameSubmissionStatus.value).toBe('error');
    expect(gigs).toHaveBeenCalledOnce();
  });

  it('goes to the user API when no address can be read, and any success counts', async () => {
    vi.spyOn(TestBed.inject(Play2Store), 'gameServerUrl', 'get').mockRejectedValue(new Error('timed out'));
    expect(await submit()).toBe('no JSON');
    expect(addresses[0]).toMatch(/\/user\/game\/result$/);
    expect(api.gameSubmissionStatus.value).toBe('success');
  });

  it('belongs to whoever played, also when somebody else signs in meanwhile', async () => {
    status = 503;
    // Not awaited, so that the user changes from 5 to 6 while the upload is still under way.
    const upload = submit();
    store.user = { id: 6 };
    await upload;
    expect(store.pendingGameSaves).toEqual([]);
    const queue = () => TestBed.inject(StorageService).getJson('5_gamespending');
    // The queue in storage may be written after the upload has failed, hence the polling.
    await vi.waitFor(async () => expect(await queue()).toHaveLength(1));
  });

  it('stays on the device until the copies of the figures know its coins', async () => {
    let write = () => {};
    copies.saved = new Promise((resolve) => (write = resolve));
    const removed = vi.spyOn(TestBed.inject(OfflineGamesService), 'removePendingGame');
    await submit();
    // The upload has already resolved here, so it doesn't wait for the copies; only the removal
    // does, until `write` settles their promise.
    expect(removed).not.toHaveBeenCalled();
    write();
    await vi.waitFor(() => expect(removed).toHaveBeenCalledOnce());
  });
});
