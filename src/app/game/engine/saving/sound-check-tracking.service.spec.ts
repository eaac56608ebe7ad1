/*
 * Checks how the kept Soundcheck result is stored, matched with the service's list and given up.
 * Before each test one game is cached for user 5 and organisation 9, and the tests then change
 * what the faked request and store return. What is left in storage, and how often an exception was
 * reported, shows the outcome.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameResult } from './game-result';
import { CACHE_KEY, type SoundcheckCacheEntry, SoundCheckTrackingService } from './sound-check-tracking.service';

describe('a watched Soundcheck result', () => {
  // One of two answers is correct, so the computed score is 1; a listed game matches only with
  // that total.
  const scGame = { answers: [{ correct: true }, { correct: false }], total_score: 1, when_ts: 1, is_mtc: false };
  const game = { gameName: 'c-1790000000-0', scGame } as unknown as GameResult;
  const store = { pendingGameSaves: [] as { gameName: string }[] };
  const reports = { captureException: vi.fn(), addBreadcrumb: vi.fn() };
  let there: { timestamp: string; total_score: number }[] | null;
  let tracking: SoundCheckTrackingService;
  let storage: StorageService;

  const entry = () => storage.getItem<SoundcheckCacheEntry>(CACHE_KEY);
  // Writes UTC without a zone, as in "2026-01-02 03:04:05", because the code under test adds the T
  // and the Z itself.
  const secondsAgo = (seconds: number) =>
    new Date(Date.now() - seconds * 1000).toISOString().slice(0, 19).replace('T', ' ');

  beforeEach(async () => {
    reports.captureException.mockClear();
    store.pendingGameSaves = [];
    there = [];
    // Reads there at each call, so a test can still change the list after the setup; null makes
    // the request fail.
    const post = () => (there ? of(there) : throwError(() => new Error('down')));
    TestBed.configureTestingModule({
      providers: [
        { provide: QlvoApi, useValue: { post } },
        { provide: ErrorReportService, useValue: reports },
        { provide: AppStore, useValue: store },
      ],
    });
    tracking = TestBed.inject(SoundCheckTrackingService);
    storage = TestBed.inject(StorageService);
    vi.spyOn(tracking, 'shouldTrackOrganization').mockImplementation((id) => id === 9);
    await storage.removeItem(CACHE_KEY);
    // The spy must be in place by now, or the environment's list would decide whether organisation
    // 9 is kept.
    await tracking.cacheBeforeSubmission(game, 5, 9, 'https://user.example/game/result');
  });

  it('is kept for chosen organisations only, with the reply to this very game', async () => {
    // Organisation 8 isn't tracked, so the entry isn't overwritten. The next two replies miss it
    // by game name and by user.
    await tracking.cacheBeforeSubmission({ ...game, gameName: 'c-1-0' }, 5, 8, '');
    await tracking.updateWithResult({ saved: 1 }, { gameName: 'c-2-0' }, 5);
    await tracking.updateWithResult({ saved: 2 }, game, 6);
    expect(await entry()).toMatchObject({ gameData: { gameName: game.gameName }, submissionResult: null });
    await tracking.updateWithResult({ saved: 3 }, game, 5);
    expect(await entry()).toMatchObject({ submissionResult: { saved: 3 }, verificationAttempts: 0 });
  });

  // The limit is 60 seconds: 50 matches and 70 doesn't. A match removes the entry, hence null,
  // while a miss counts one attempt.
  it.each([
    ['found by time and score', () => [{ timestamp: secondsAgo(50), total_score: 1 }], null],
    ['missed when the score differs', () => [{ timestamp: secondsAgo(5), total_score: 2 }], 1],
    ['missed when it is another time', () => [{ timestamp: secondsAgo(70), total_score: 1 }], 1],
  ])('is %s', async (_what, games, attempts) => {
    there = games();
    await tracking.checkCachedGames();
    expect((await entry())?.verificationAttempts ?? null).toBe(attempts);
  });

  it('counts as lost after five looks, but not while it waits to be sent', async () => {
    store.pendingGameSaves = [{ gameName: game.gameName }];
    await tracking.checkCachedGames();
    expect(await entry()).toMatchObject({ verificationAttempts: 0 });
    store.pendingGameSaves = [];
    // Four looks raise the count to 4; at the fifth, 4 + 1 reaches the limit, so the loss is
    // reported once and the entry removed.
    for (let i = 0; i < 5; i++) await tracking.checkCachedGames();
    expect(await entry()).toBeNull();
    expect(reports.captureException).toHaveBeenCalledOnce();
  });

  it('stays when the server can not be asked', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    there = null;
    // Failed requests are counted but don't lead to giving up, so seven pass the limit of five.
    // Only the first is reported.
    for (let i = 0; i < 7; i++) await tracking.checkCachedGames();
    expect(await entry()).toMatchObject({ verificationAttempts: 7 });
    expect(reports.captureException).toHaveBeenCalledOnce();
  });
});
