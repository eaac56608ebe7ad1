/*
 * Plays one finished game against a local service and checks by the learner's coin total that the
 * server counts it once, whatever disturbs the upload. A table of cases runs for two clients, one
 * posting to the legacy API and one going through the game engine's services. A case counts the
 * coins, spoils storage, session or connection, uploads, lets the learner leave or reload, and
 * replays the queue twice. A reload replaces `client` and its services, while the service, the
 * device's storage and the cookies carry over, so a game can survive only through them.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { firstValueFrom, type Observable } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { ClientInfoService } from '#app/game/engine/saving/client-info.service';
import { PendingGamesService } from '#app/game/engine/saving/pending-games.service';
import { Play2Api } from '#app/game/engine/saving/play2.api';
import { requestKey, resultDigest } from '#app/game/engine/saving/result-integrity';
import { MessageService } from '#app/kit/dialogs/message.service';
import { type Fault } from '#local/http/faults';
import { startService, type Service } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { fakeLocks } from '#testing/fake-locks';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineGamesService } from './offline-games.service';
import { SessionHost } from '#app/core/session/session-host';

/** The demo world's school, Larkhill. */
const school = 101;

interface Game {
  gameName: string;
  answers: string;
  gameLength: number;
}

/** One run of the client on a device: from its start to a reload. */
class Client {
  /**
   * Field initialisers take their services from the TestBed as it is when the client is made. So
   * `reload` has to configure the TestBed first, and a client from before a reload must not be
   * used again.
   */
  readonly store = TestBed.inject(AppStore);
  readonly api = TestBed.inject(QlvoApi);
  readonly games = TestBed.inject(OfflineGamesService);
  private readonly jwt = TestBed.inject(JwtService);

  async signIn(username = 'mila.tarn', pin = '1234'): Promise<void> {
    const summary = await TestBed.inject(Auth3Api).loginOrg(school, username, pin, 'pin', 'school');
    await this.jwt.saveJwt(summary.jwt!);
    this.store.user = { id: summary.user.id };
    this.store.isStudent = true;
    this.store.isLoggedIn = true;
  }

  /**
   * `LogoutService` is wired to this method too, so a logout that the app starts has the same
   * effect as one by a case.
   */
  async signOut(): Promise<void> {
    await this.jwt.clearJwt();
    this.store.reset();
  }

  /** Ends when the client knows how the upload went. */
  async finish(game: Game): Promise<void> {
    // The default value covers an upload that completes without a value, on which `firstValueFrom`
    // would otherwise reject. A failed upload counts as an end as well, since most faults here
    // cause one; one that hangs never gets here.
    await firstValueFrom(this.upload(game), { defaultValue: null }).catch(() => null);
  }

  protected upload(game: Game): Observable<unknown> {
    return this.api.post('once', game, 'Game', 'submitAnswers');
  }

  /** Sends what waits. */
  async replay(): Promise<void> {
    await firstValueFrom(this.games.savePendingGames(this.store.user!.id));
    // `dvAttempts` belongs to the queue and not to the result, so it is taken off before the game
    // is sent again.
    for (const { dvAttempts: _attempts, ...game } of this.store.pendingGameSaves) await this.finish(game as Game);
  }
}

/** Uploads and replays games as the game engine does. */
class PlayingClient extends Client {
  private readonly play2Api = TestBed.inject(Play2Api);
  readonly engine = TestBed.inject(PendingGamesService);

  protected override upload({ answers, gameName, gameLength }: Game): Observable<unknown> {
    const clientInfo = TestBed.inject(ClientInfoService).getClientInfo({ gameName, answers, scGame: null });
    return this.play2Api.submitAnswers(answers, gameName, gameLength, undefined, clientInfo, requestKey(gameName));
  }

  override async replay(): Promise<void> {
    // Only the date and intervals are faked. `setTimeout` stays real, so work that relies on it
    // goes on by itself.
    vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setInterval', 'clearInterval'] });
    await firstValueFrom(this.games.savePendingGames(this.store.user!.id));
    vi.advanceTimersByTime(2000);
    // An empty list is not enough: the saving flag must be down too, or the next step could start
    // in the middle of a replay.
    await vi.waitFor(() => expect([this.store.pendingGameSaves, this.store.savingPendingGames]).toEqual([[], false]));
  }
}

describe.each([
  { way: 'the legacy API', url: 'Game/f/submitAnswers', Run: Client },
  { way: 'the game engine', url: 'game/result', Run: PlayingClient },
])('a finished game, sent through $way,', ({ url, Run }) => {
  let service: Service;
  let client: Client;
  // A minute ago, in unix seconds, so the neighbouring games lie in the past too: `start + 1` is
  // 59 seconds ago and `start - 90` is 150.
  const start = Math.floor(Date.now() / 1000) - 60;
  const answer = { eq: 12, in: 1000, ok: 'y', question: { answer: 12, left: 3, operator: '*', right: 4 } };
  const gameAt = (second: number) => {
    // For second 1000 the name is `s-1000-0`. Without a sound-check record, `gameIdOf` returns
    // that whole name and `gameSortKey` returns `1000`, so games of different seconds stay apart
    // in the queue.
    const result = { gameName: `s-${second}-0`, answers: JSON.stringify([answer]), scGame: null };
    const clientInfo = { diag: { q: resultDigest(result) } };
    return { ...result, gameLength: 60, k: requestKey(result.gameName), clientInfo };
  };
  const game = gameAt(start);

  const locks = fakeLocks();
  // Drops what the page held in memory, including who is signed in, but clears no storage. The
  // fake locks outlive the TestBed, so they are told separately that the page has ended.
  const reload = () => {
    TestBed.resetTestingModule();
    locks.endPage();
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: MessageService, useValue: { alert: vi.fn(), success: vi.fn() } },
        { provide: LogoutService, useValue: { logout: () => client.signOut() } },
        { provide: SessionHost, useValue: {} },
      ],
    });
    client = new Run();
  };
  // Asks the server anew, so the figure shows what was counted there and not what the client
  // believes. It belongs to whoever's token is in use.
  const totalCoins = async () => (await TestBed.inject(Auth3Api).reAuthenticate()).user.qlvo!.totalCoins!;

  beforeAll(async () => (service = await startService({ quiet: true })));
  beforeEach(async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    service.reset();
    // The device is emptied before `reload`, so that the new client can't pick up games of the
    // case before.
    await localforage.clear();
    localStorage.clear();
    reload();
    await client.signIn();
  });
  // Replays leave the clock faked, so it is set back here along with the spies.
  afterEach(() => vi.restoreAllMocks().useRealTimers());
  afterAll(() => service.close());

  // Only reading and writing items fail; listing keys and removing still work.
  const blockDatabase = () => {
    vi.spyOn(localforage, 'setItem').mockRejectedValue(new Error('QuotaExceededError'));
    vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('blocked'));
  };
  // The spy sits on the prototype, where `localStorage` finds its methods. Reading and removing
  // still work, and `StoredQueue` turns to the database for its notes.
  const refuseLocalStorage = () =>
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new Error('QuotaExceededError');
    });
  const blockStorage = () => (blockDatabase(), refuseLocalStorage());
  const storeQueue = (text: string) => localforage.setItem(`${client.store.user!.id}_gamespending`, text);
  // No reload in between, so games held only in memory remain. The case with all storage full
  // depends on that.
  const leaveAndReturn = async () => {
    await client.signOut();
    await client.signIn();
  };

  // `before` runs between the first coin count and the upload, `after` once the upload has ended
  // or is left hanging. `saved` is the number of games that must be counted, 1 unless given.
  const cases: { what: string; fault?: Fault['how']; before?: () => unknown; after?: () => unknown; saved?: number }[] =
    [
      { what: 'the upload succeeds' },
      { what: 'the server fails', fault: 503 },
      { what: 'the server is too busy', fault: 429 },
      { what: 'the connection breaks', fault: 'drop' },
      { what: 'the answer is lost on its way', fault: 'lose' },
      { what: 'the session has run out', before: () => service.advance(13 * 3_600_000), after: () => client.signIn() },
      { what: 'the page is reloaded during the upload', fault: 'hang', after: reload },
      {
        what: 'the page is reloaded before the database has written',
        fault: 'hang',
        // The write neither succeeds nor fails, so the note in local storage is all that the next
        // page can find.
        before: () => vi.spyOn(localforage, 'setItem').mockReturnValue(new Promise(() => undefined)),
        after: () => (vi.restoreAllMocks(), reload()),
      },
      { what: 'the pupil signs out and in again', fault: 503, after: leaveAndReturn },
      {
        what: 'another pupil plays on the same tablet in between',
        fault: 503,
        // The coins compared are Mila's. Had her waiting game been sent under Otto's name, her
        // total would fall short.
        after: async () => {
          await client.signOut();
          await client.signIn('otto.finch', '1234');
          await client.finish(gameAt(start + 1));
          await client.replay();
          await client.signOut();
          await client.signIn();
        },
      },
      {
        what: 'the pupil signs out while the upload hangs',
        fault: 'hang',
        // The clock is faked before the upload starts, so that intervals set during it follow the
        // jump of 61 seconds below.
        before: () => vi.useFakeTimers({ now: Date.now(), toFake: ['Date', 'setInterval', 'clearInterval'] }),
        after: async () => {
          await leaveAndReturn();
          vi.advanceTimersByTime(61_000);
        },
      },
      { what: 'the database is blocked, with a reload', fault: 503, before: blockDatabase, after: reload },
      {
        what: 'the database fails its probe, and works again after a reload',
        fault: 503,
        before: async () => {
          await localforage.setDriver(localforage.LOCALSTORAGE);
          TestBed.inject(UiStore).setStorageDegraded(true);
        },
        // The database comes back without what was stored elsewhere meanwhile, and the driver must
        // be changed back before the new client starts.
        after: async () => {
          await localforage.setDriver(localforage.INDEXEDDB);
          reload();
        },
      },
      {
        what: 'local storage refuses, and the page is reloaded as soon as the results may show',
        fault: 'hang',
        before: refuseLocalStorage,
        // The hanging upload gives no sign of its own, so `isKeeping` turning false marks the
        // earliest moment for the reload.
        after: async () => {
          await vi.waitFor(() => expect(client.games.isKeeping()).toBe(false));
          reload();
        },
      },
      {
        what: 'another pupil has signed in in another tab',
        // Writes the cookie directly, as another tab would, without going through this page's
        // `JwtService`.
        before: async () => {
          const { jwt } = await TestBed.inject(Auth3Api).loginOrg(school, 'otto.finch', '1234', 'pin', 'school');
          document.cookie = `jwt=${jwt}; path=/`;
        },
        after: async () => {
          // This page's logout leaves the other's session alone.
          await client.signOut();
          expect(document.cookie).toContain('jwt=');
        },
      },
      {
        what: 'this page holds the token of another pupil',
        before: async () => {
          const { jwt } = await TestBed.inject(Auth3Api).loginOrg(school, 'otto.finch', '1234', 'pin', 'school');
          await TestBed.inject(JwtService).saveJwt(jwt!);
        },
        after: leaveAndReturn,
      },
      { what: 'all storage is full', fault: 503, before: blockStorage, after: leaveAndReturn },
      {
        what: 'games of an earlier run wait and were not loaded yet',
        fault: 503,
        // The older game waits with three failed attempts; together with the new one, two coins
        // must be added.
        before: () => storeQueue(JSON.stringify([{ ...gameAt(start - 90), dvAttempts: 3 }])),
        saved: 2,
      },
      { what: 'the stored queue is damaged', fault: 503, before: () => storeQueue('[{"gameName"') },
    ];

  it.each(cases)('is saved once when $what', async ({ fault, before, after, saved = 1 }) => {
    // Counted before `before`, which may exchange the token or let the session run out.
    const coins = await totalCoins();
    await before?.();
    if (fault) service.fault({ path: url, how: fault });
    const ended = client.finish(game);
    // an upload that hangs has no end to wait for
    await (fault === 'hang' ? new Promise((resolve) => setTimeout(resolve, 300)) : ended);
    await after?.();
    // After a reload or a logout nobody is signed in, and both the replay and the final count need
    // Mila.
    if (!client.store.user) await client.signIn();
    await client.replay();
    // The second replay would add a coin if a game already counted were sent and counted again.
    await client.replay();
    // Each game has one correct answer, which earns one coin.
    expect(await totalCoins()).toBe(coins + saved);
    expect(client.store.pendingGameSaves).toEqual([]);
  });
});
