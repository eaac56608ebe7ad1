import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, ReplaySubject } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { StageRecord, UserResults } from '#app/game/engine/running/running-game';
import { Play2Api } from '#app/game/engine/saving/play2.api';
import { lock } from '#app/core/storage/tab-lock';
import { AbandonedGameTracker } from './abandoned-game.tracker';
import type { TrackedGame } from './tracked-game';

const settings = {
  id: 'g',
  slug: 'garage',
  timestamp: 100,
  roomId: 0,
  length: 60,
  mode: 'classic',
} as GameModeSettings;

/**
 * Only the stage has a value from the start. The replaying subjects stay silent until a test
 * emits, so a new game has no question, no result and no end.
 */
const engine = () => ({
  stage$: new BehaviorSubject<StageRecord>({ stage: 'countdown' }),
  currentQuestion$: new ReplaySubject<Question>(1),
  results$: new ReplaySubject<UserResults>(1),
  over$: new ReplaySubject<void>(1),
});

describe('AbandonedGameTracker', () => {
  let sent: TrackedGame[][];
  let received: (games: TrackedGame[]) => Promise<{ received: number }>;
  let tracker: AbandonedGameTracker;
  let storage: StorageService;

  beforeEach(async () => {
    sent = [];
    received = async (games) => ({ received: games.length });
    const submitAbandonedGames = (games: TrackedGame[]) => {
      // A copy keeps the games as they were when sent, whatever happens to the objects later.
      sent.push(structuredClone(games));
      // Looked up at each call, so a test can change the service's reply midway.
      return received(games);
    };
    TestBed.configureTestingModule({ providers: [{ provide: Play2Api, useValue: { submitAbandonedGames } }] });
    TestBed.inject(AppStore).user = { id: 7 };
    storage = TestBed.inject(StorageService);
    await storage.clear();
    tracker = TestBed.inject(AbandonedGameTracker);
  });

  it('reports a game that was left in the middle once, with its answers', async () => {
    const game = engine();
    tracker.trackGame(game, settings);
    game.stage$.next({ stage: 'game' });
    game.currentQuestion$.next({ left: 3, right: 4 } as Question);
    game.results$.next({ correct: 1, history: [{ correct: true }] } as UserResults);

    // The second call joins the report under way. No wait is needed before it, because loading
    // queues behind the pending write of the record.
    await Promise.all([tracker.checkForAbandonedGames(), tracker.checkForAbandonedGames()]);
    game.results$.next({ correct: 2, history: [{ correct: true }, { correct: true }] } as UserResults);
    await tracker.checkForAbandonedGames();

    expect(sent).toHaveLength(1);
    expect(sent[0]).toMatchObject([
      { gameId: 'g-100-0', userId: 7, stage: 'game', currentQuestion: { left: 3 }, completedQuestions: [{}] },
    ]);
  });

  it('leaves no trace of a game that ended, however slow the device writes', async () => {
    const write = storage.storeJson.bind(storage);
    storage.storeJson = async (key, value) => {
      await new Promise((resolve) => setTimeout(resolve, 20));
      await write(key, value);
    };
    // The end follows the start at once, so `removeGame` drops the write that is still waiting and
    // queues its removal.
    for (const stage of ['end', 'reckless', 'cheat'] as const) {
      const game = engine();
      tracker.trackGame(game, settings);
      game.stage$.next({ stage: 'game' });
      game.stage$.next({ stage });
    }
    const leftInItsClosingCount = engine();
    tracker.trackGame(leftInItsClosingCount, settings);
    leftInItsClosingCount.stage$.next({ stage: 'game' });
    // The stage is still 'game' here, so `over$` alone has to remove the record.
    leftInItsClosingCount.over$.next();
    tracker.trackGame(engine(), settings);
    await tracker.checkForAbandonedGames();
    expect(sent).toEqual([]);
    expect(await storage.getKeys()).toEqual([]);
  });

  it('leaves a game alone that is being played in another tab', async () => {
    await storage.storeJson('tracked_game_7_1', { userId: 7, startTime: 1, stage: 'game', lastActivity: Date.now() });
    // A held lock makes the loader skip the key, neither reporting nor removing it.
    const endInOtherTab = await lock('tracked_game_7_1');
    await tracker.checkForAbandonedGames();
    expect(sent).toEqual([]);
    endInOtherTab!();
    await tracker.checkForAbandonedGames();
    expect(sent).toHaveLength(1);
  });

  it('keeps games that the service did not take, and those of other pupils; drops stale and unreadable ones', async () => {
    const now = Date.now();
    const game = { userId: 7, stage: 'game', lastActivity: now };
    await storage.storeJson('tracked_game_7_1', { ...game, startTime: 1 });
    await storage.storeJson('tracked_game_7_2', { ...game, startTime: 2 });
    // An age must be below seven days to count, so this record is removed unsent.
    await storage.storeJson('tracked_game_7_3', { ...game, lastActivity: now - 7 * 86_400_000 });
    await storage.storeJson('tracked_game_7_4', { ...game, stage: 'countdown' });
    await storage.setItem('tracked_game_7_5', '{');
    // User 71 shares the first digit with user 7; the underscore after the id in the prefix keeps
    // their keys apart.
    await storage.storeJson('tracked_game_71_1', { ...game, userId: 71 });
    // One received out of two sent doesn't match, so both records stay.
    received = async () => ({ received: 1 });

    await tracker.checkForAbandonedGames();
    expect(sent[0]).toHaveLength(2);
    expect((await storage.getKeys()).sort()).toEqual(['tracked_game_71_1', 'tracked_game_7_1', 'tracked_game_7_2']);

    // The service catches this failure, so the check still settles and the records wait for the
    // next one.
    received = () => Promise.reject(new Error('offline'));
    await tracker.checkForAbandonedGames();
    received = async (games) => ({ received: games.length });
    await tracker.checkForAbandonedGames();
    expect(await storage.getKeys()).toEqual(['tracked_game_71_1']);
  });
});
