/*
 * Checks the queue of unsent games against localforage and local storage, with the error reports
 * replaced by a mock. Games go in for user 7, and the tests read what comes out: the store's list,
 * the stored text, the reports and the names handed to `send`. The first tests cover when a game
 * is dropped, and how entries are merged and ordered. The later ones run several service instances
 * over the same storage and locks, each standing for a tab, and check that no game is sent twice.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { firstValueFrom } from 'rxjs';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { GAME_QUEUE_SUFFIX } from '#app/core/storage/clear-device';
import { lock } from '#app/core/storage/tab-lock';
import { OfflineGamesService } from './offline-games.service';

/**
 * In seconds, because `pendingAgeMs` multiplies the time that it reads from a game by 1000.
 */
const now = Math.floor(Date.now() / 1000);
const hour = 3600;

describe('the offline save queue', () => {
  const report = vi.fn();
  let games: OfflineGamesService;
  let store: AppStore;

  beforeEach(async () => {
    report.mockClear();
    // Queued games outlive the service instance, so without this one test's games would turn up in
    // the next.
    await localforage.clear();
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ErrorReportService, useValue: { captureCriticalMessage: report } },
      ],
    });
    store = TestBed.inject(AppStore);
    // The store's list is filled, and a replay sends, only for the signed-in user, so this id has
    // to match the 7 passed below.
    store.user = { id: 7 };
    games = TestBed.inject(OfflineGamesService);
  });

  // The first game is 14 days and 1 hour old, past the limit of 14 days, so one failure drops it
  // and its age rounds to 14. At 13 days even 100 failures don't, since attempts only count
  // against a game whose age can't be read: that one survives 24 and goes at 25. The last game has
  // no name, but `when_ts` gives its age.
  it.each([
    { game: { gameName: `s-${now - (14 * 24 + 1) * hour}-0` }, failures: 1, reason: 'stale', ageDays: 14 },
    { game: { gameName: `s-${now - 13 * 24 * hour}-0` }, failures: 100, reason: null },
    { game: { gameName: 'unnamed' }, failures: 24, reason: null },
    { game: { gameName: 'unnamed' }, failures: 25, reason: 'attempts_exhausted', ageDays: null },
    { game: { soundcheckGame: { when_ts: now } }, failures: 30, reason: null },
  ])('after $failures failures of $game drops it as $reason', async ({ game, failures, reason, ageDays }) => {
    await games.addPendingGames(game, 7);
    let dropped = false;
    // Only the last answer is kept, so `failures` must be the very attempt that drops the game.
    for (let i = 0; i < failures; i++) dropped = await games.recordFailedAttempt(game, 7);
    expect(dropped).toBe(!!reason);
    expect(store.pendingGameSaves).toEqual(reason ? [] : [{ ...game, dvAttempts: failures }]);
    expect(report).toHaveBeenCalledTimes(reason ? 1 : 0);
    if (!reason) return;
    const { tags, extra } = report.mock.calls[0][1];
    expect([tags['game.drop_reason'], extra.ageDays, extra.attempts]).toEqual([reason, ageDays, failures]);
  });

  it('holds each game once, oldest first, with its count of attempts', async () => {
    const later = { gameName: `s-${now}-0` };
    // The two rooms differ in name but share `when_ts` 5, so they count as one game, and the later
    // entry replaces the earlier.
    const sound = (room: number) => ({ gameName: `c-${now - 100}-${room}`, scGame: { when_ts: 5 } });
    await games.addPendingGames(later, 7);
    await games.addPendingGames(sound(0), 7);
    await games.recordFailedAttempt(later, 7);
    await games.addPendingGames(later, 7);
    await games.addPendingGames(sound(1), 7);
    expect(store.pendingGameSaves.map((game) => [game.gameName, game.dvAttempts])).toEqual([
      [sound(1).gameName, 0],
      [later.gameName, 1],
    ]);
    expect(JSON.parse((await games.pendingGames(7))!)).toEqual(store.pendingGameSaves);
  });

  describe('in two tabs', () => {
    const [first, second] = [1, 2].map((ago) => ({ gameName: `s-${now - 100 / ago}-0` }));
    // Each instance has its own queues and uploads in memory, but shares the store, the storage
    // and the locks.
    const newTab = () => TestBed.runInInjectionContext(() => new OfflineGamesService());
    let sent: unknown[];
    // Passing on the removal's promise makes `replay` hold the game's lock until the removal has
    // been dealt with.
    const replay = (tab: OfflineGamesService) =>
      tab.replay(7, (game) => (sent.push(game.gameName), tab.removePendingGame(game, 7)));
    const full = () => {
      throw new Error('QuotaExceededError');
    };

    beforeEach(() => void (sent = []));
    afterEach(() => vi.restoreAllMocks());

    it.each([
      ['all is well', () => undefined],
      ['local storage is full', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(full)],
      ['the database is full', () => vi.spyOn(localforage, 'setItem').mockImplementation(async () => full())],
    ])('sends each game once when %s', async (_, fault) => {
      const other = newTab();
      await Promise.all([games.addPendingGames(first, 7), other.addPendingGames(second, 7)]);
      // Set only now, so that both games are stored and the fault hits the replays' removals.
      fault();
      await Promise.all([replay(games), replay(other)]);
      await replay(newTab());
      expect(sent).toEqual([first.gameName, second.gameName]);
    });

    it('leaves a game to the tab that uploads it, until that has failed', async () => {
      games.keepDuringUpload(first, 7);
      await replay(newTab());
      expect(sent).toEqual([]);
      await games.addPendingGames(first, 7);
      await replay(newTab());
      expect(sent).toEqual([first.gameName]);
    });

    it('sends nothing twice while another tab keeps it from the list', async () => {
      await games.addPendingGames(first, 7);
      const other = newTab();
      const busy = await lock(`7${GAME_QUEUE_SUFFIX}`);
      // The real timer is taken before the spy replaces it, or the mock would call itself. Waits
      // then run 20 times faster, 1000 ms as 50.
      const { setTimeout: wait } = globalThis;
      vi.spyOn(globalThis, 'setTimeout').mockImplementation(((work: () => void, ms = 0) =>
        wait(work, ms / 20)) as typeof wait);
      // The other tab has sent the game. Its list comes late here, when the note of that is forgotten already.
      await games.removePendingGame(first, 7);
      const { getItem } = localforage;
      vi.spyOn(localforage, 'getItem').mockImplementation(async (key: string) => {
        const stored = await getItem.call(localforage, key);
        localStorage.clear();
        return stored;
      });
      await replay(other);
      busy?.();
      expect(sent).toEqual([]);
    });

    it('sends nothing from memory while the list cannot be read', async () => {
      const other = newTab();
      await games.addPendingGames(first, 7);
      // Loads the first game into the other tab's memory, where it goes stale once `games` has
      // sent it.
      await firstValueFrom(other.savePendingGames(7));
      await replay(games);
      const reading = vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('busy'));
      await replay(other);
      reading.mockRestore();
      await games.addPendingGames(second, 7);
      await replay(other);
      expect(sent).toEqual([first.gameName, second.gameName]);
    });
  });
});
