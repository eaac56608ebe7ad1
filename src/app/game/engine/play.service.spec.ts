/*
 * Plays whole games without a screen and checks what their end leaves behind: coins, sessions, the
 * uploaded result, speeds, answer times and the games that wait on the device. Game time is
 * virtual, so a game is over when `play` returns, while uploads and storage take real time and
 * have to be waited for. An interceptor answers in place of the service, collects results in
 * `uploads` and other requests in `calls`, and fails them all while `online` is false. Tests about
 * waiting games first inject PlayService, which brings in the service that sends them.
 */
import {
  HttpErrorResponse,
  type HttpRequest,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError, VirtualTimeScheduler } from 'rxjs';
import type { UserSessions } from '#app/core/domain/session-record';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import { factIndex, type QuestionCache } from '#app/game/stats/facts/question-cache';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { type Answering, play, seededRandom, settingsOf } from '#testing/headless-game';
import { silentAudio } from '#testing/silent-audio';
import { AudioService } from './audio/audio.service';
import type { GameModeSettings } from './catalogue/game-mode-settings';
import { ClientWorldService } from './client-world.service';
import { PlayService } from './play.service';
import type { GameResult, SavedAnswer } from './saving/game-result';
import { isRequestKey, resultDigest } from './saving/result-integrity';
import { GAME_RANDOM, GAME_SCHEDULER } from './time-and-chance';

const repeat = (count: number, answer: Answering): Answering[] => Array(count).fill(answer);
/**
 * `after` is the pupil's thinking time in milliseconds of game time; the saved answer gives it
 * back as `in`.
 */
const right = (count: number, after = 2000) => repeat(count, { after });
const wrong = (count: number, after = 2000) => repeat(count, { after, val: 'wrong' });

const session = (game_type: string, number_of_games: number) => ({ game_type, number_of_games });

describe('a game that ends', () => {
  let online: boolean;
  let uploads: GameResult[];
  let calls: string[];
  let store: AppStore;
  let world: ClientWorldService;
  // Becomes part of a game's name, such as `g-1790000100-0` for the first Garage, so it rises with
  // every game and is not set back between tests.
  let gameTime = 1_790_000_000;
  /** A new one for each test: what an earlier game still writes must not meet this one. */
  let userId = 6;

  beforeEach(async () => {
    userId++;
    online = true;
    uploads = [];
    calls = [];
    const answer = (request: HttpRequest<unknown>) => {
      const name = request.url.split('/').slice(-3).join('/');
      // Status 0 is how Angular reports a request that got no response at all.
      if (!online) return throwError(() => new HttpErrorResponse({ status: 0, url: request.url }));
      if (request.url.endsWith('/game/result')) uploads.push(JSON.parse(request.body as string) as GameResult);
      else calls.push(name);
      return of(new HttpResponse({ status: 200, body: request.responseType === 'text' ? 'saved' : { data: {} } }));
    };
    // The fixed seed gives each run the same questions, and the virtual scheduler lets a minute of
    // play pass at once.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([answer])),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: AudioService, useValue: silentAudio() },
        { provide: GAME_SCHEDULER, useValue: new VirtualTimeScheduler() },
        { provide: GAME_RANDOM, useValue: seededRandom(4) },
      ],
    });
    // Storage outlives the test module, so what earlier tests kept is removed before the pupil is
    // set up.
    await TestBed.inject(StorageService).clear();
    localStorage.clear();
    store = TestBed.inject(AppStore);
    store.user = { id: userId, vorlname: 'Mila' };
    store.org = { id: 101 };
    store.isStudent = store.isLoggedIn = true;
    store.userStats = { ...store.userStats, coins: 1000, total_coins: 5000 };
    store.userSessions = {
      active: [session('garage', 2), session('soundcheck', 1)],
      completed: [],
    } as unknown as UserSessions;
    world = TestBed.inject(ClientWorldService);
  });

  const game = (slug: Parameters<typeof settingsOf>[0], changes: Partial<GameModeSettings> = {}) => {
    gameTime += 100;
    return settingsOf(slug, { timestamp: gameTime, ...changes });
  };
  const queue = () => store.pendingGameSaves;
  // Games still to be played in each session, active ones first. Completed sessions are included,
  // so one that has come down to 0 is still seen.
  const sessions = () =>
    [...(store.userSessions?.active ?? []), ...(store.userSessions?.completed ?? [])].map(
      (entry) => entry.number_of_games,
    );

  // Coins start at 1000 now and 5000 ever. An `upload` of null means that nothing is sent, while
  // an empty object means that a result is sent whose fields don't matter here. `settings` is a
  // function because it must run inside its test: it moves `gameTime` on, which the expected name
  // is built from, and may change the store.
  const games: {
    name: string;
    settings: () => GameModeSettings;
    answers: Answering[];
    coins: [now: number, ever: number];
    sessions: number[];
    upload: Partial<GameResult> | null;
    saved: Partial<SavedAnswer>[];
  }[] = [
    {
      name: 'brings coins, a step in its session and an upload',
      // Each right answer brings 10 coins, so two make 1020 and 5020; the wrong one takes nothing
      // away.
      settings: () => game('garage', { tables: [7], seed: 5 }),
      answers: [...right(2), ...wrong(1)],
      coins: [1020, 5020],
      sessions: [1, 1],
      upload: { gameLength: 60, atmLevel: null, offline: false, scGame: null },
      saved: [
        { ok: 'y', in: 2000 },
        { ok: 'y', in: 2000 },
        { ok: 'n', in: 2000 },
      ],
    },
    {
      name: 'of divisions is written down as multiplications',
      // 56 divided by 7 is saved with the factors 8 and 7 and the product 56 as its answer. `eq`
      // holds the quotient 8, and the operator still says that it was a division.
      settings: () => game('garage', { weakestFacts: [{ left: 56, right: 7, operator: '/' }] }),
      answers: right(1),
      coins: [1010, 5010],
      sessions: [1, 1],
      upload: {},
      saved: [{ eq: 8, ok: 'y', question: { left: 8, right: 7, answer: 56, operator: '/' } }],
    },
    {
      name: 'of Jamming is one game of its session, however long it may last',
      // Replaces the sessions that `beforeEach` has set, so only the one of Jamming is left to go
      // from 3 to 2.
      settings: () => {
        store.userSessions!.active = [session('jamming', 3)] as UserSessions['active'];
        const tables = { leftTables: [3], rightTables: [4, 5], multiplicationRatio: 1, divisionRatio: 0 };
        return game('jamming', { questionCount: 2, ...tables });
      },
      answers: right(2),
      coins: [1008, 5008],
      sessions: [2],
      upload: { gameLength: 99_999 },
      saved: [{ ok: 'y' }, { ok: 'y' }],
    },
    {
      name: 'without a right answer is no game',
      settings: () => game('garage'),
      answers: wrong(3),
      coins: [1000, 5000],
      sessions: [2, 1],
      upload: null,
      saved: [],
    },
    {
      name: 'recklessly costs coins and counts for nothing else',
      // The right answer earns nothing here, or the coins would be 510 and 5010. Of the 13 answers
      // on offer exactly 11 are saved, one right and ten wrong.
      settings: () => game('garage', { wrongAnswerDelay: 750 }),
      answers: [...right(1, 400), ...wrong(12, 200)],
      // The fine is 500 coins.
      coins: [500, 5000],
      sessions: [2, 1],
      upload: { fines: true },
      saved: [{ ok: 'y' }, ...Array(10).fill({ ok: 'n' })],
    },
    {
      name: 'faster than anybody can play is reported and not saved',
      // 200 answers a tenth of a second apart take only 20 seconds of game time.
      settings: () => game('garage'),
      answers: right(200, 100),
      coins: [1000, 5000],
      sessions: [2, 1],
      upload: null,
      saved: [],
    },
  ];

  it.each(games)('$name', async ({ settings, answers, coins, sessions: left, upload, saved }) => {
    play(settings(), answers, world);
    // Coins and sessions are settled by the time `play` returns, so they need no waiting, unlike
    // the upload.
    expect([store.userStats.coins, store.userStats.total_coins]).toEqual(coins);
    expect(sessions()).toEqual(left);
    await vi.waitFor(() => expect(uploads).toHaveLength(upload ? 1 : 0));
    if (!upload) return;
    const [result] = uploads;
    // The first letter differs with the kind of game, so only the rest of the name is compared.
    expect(result.gameName.slice(1)).toBe(`-${gameTime}-0`);
    expect(result).toMatchObject({ ...upload, clientInfo: { user_id: userId } });
    // The answers travel as JSON text inside the result. `toMatchObject` also compares the length
    // of arrays, so `saved` has to list every answer.
    expect(JSON.parse(result.answers ?? '')).toMatchObject(saved);
    expect(isRequestKey(result.k, result.gameName)).toBe(true);
    // Worked out anew from the parsed upload, so the digest must not rest on anything that is lost
    // on the way through JSON.
    expect(resultDigest(result)).toBe(result.clientInfo.diag.q);
    await vi.waitFor(() => expect(queue()).toEqual([]));
  });

  it('of Soundcheck is saved with its answers, even all wrong', async () => {
    play(game('soundcheck'), [], world);
    await vi.waitFor(() => expect(uploads).toHaveLength(1));
    // Soundcheck puts its answers into `scGame`, which is why the usual field is null.
    expect(uploads[0]).toMatchObject({ answers: null, scGame: { total_score: 0, when_ts: gameTime, is_mtc: false } });
    expect(resultDigest(uploads[0])).toBe(uploads[0].clientInfo.diag.q);
    // The counter-check: with the answers taken out the digest has to change, which shows that it
    // covers them.
    expect(resultDigest({ ...uploads[0], scGame: { ...uploads[0].scGame!, answers: [] } })).not.toBe(
      uploads[0].clientInfo.diag.q,
    );
    expect(sessions()).toEqual([2, 0]);
  });

  it('is told aloud to a pupil who has the questions read', async () => {
    const speech = TestBed.inject(VoiceListenerService);
    const speak = vi.spyOn(speech, 'speak').mockResolvedValue();
    play(game('garage'), right(2), world);
    // The first game is played with the reader off, so the call expected below can only come from
    // the second.
    expect(speak).not.toHaveBeenCalled();
    store.settings = { ...store.settings, enableQuestionReader: true };
    play(game('garage'), right(2), world);
    // No translations are loaded, so the key itself comes out as the text.
    expect(speak).toHaveBeenCalledWith('PLAY.spokenScore', 0.8);
    expect(speech.speakerTurnedOn).toBe(false);
    await vi.waitFor(() => expect(uploads).toHaveLength(2));
  });

  it('of the Studio sets the speeds with the tenth game, and the base speed only then', async () => {
    // The eleventh game has 30 right answers and pushes the first out of the last ten: 9 × 20 + 30
    // = 210, and 600 seconds / 210 = 2.86. `baseSpeed` keeps the 3 that came from 600 / 200.
    const speeds = Array.from({ length: 11 }, (_, index) => {
      play(game('studio'), right(index === 10 ? 30 : 20), world);
      const { baseSpeed, vorlSpeed, last10 } = store.userStats;
      return [last10.length, baseSpeed, vorlSpeed, store.user?.average_time ?? null];
    });
    // Ten minutes by 200 right answers, then by 210
    expect(speeds.slice(8)).toEqual([
      [9, null, null, null],
      [10, 3, 3, 3],
      [10, 3, 2.86, 2.86],
    ]);
    await vi.waitFor(() => expect(uploads).toHaveLength(11));
  });

  it('keeps the times of right multiplications', async () => {
    const settings = game('garage', { weakestFacts: [{ left: 7, right: 8, operator: '*' }] });
    // The wrong answer between the right ones leaves no time behind, so four answers give three
    // entries.
    play(settings, [...right(2, 1500), ...wrong(1), { after: 3000 }], world);
    const times = async () => (await TestBed.inject(Play2Store).questionCache) as QuestionCache | null;
    await vi.waitFor(async () => expect((await times())?.[factIndex(7, 8)]).toEqual([1500, 1500, 3000]));
  });

  it('as the connection drops waits on the device, and is sent once when it is back', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    TestBed.inject(PlayService);
    online = false;
    play(game('garage'), right(3), world);
    await vi.waitFor(() => expect(queue()).toMatchObject([{ gameName: `g-${gameTime}-0`, dvAttempts: 0 }]));
    // The pupil gets the 30 coins and the step in the session at once, although nothing has been
    // uploaded.
    expect([store.userStats.coins, sessions()]).toEqual([1030, [1, 1]]);
    // Kept because the next call of `game` moves `gameTime` on.
    const offline = gameTime;

    online = true;
    play(game('garage'), right(1), world);
    // The waiting game follows only after a pause of two seconds, longer than `waitFor` allows by
    // default.
    await vi.waitFor(() => expect(uploads).toHaveLength(2), 4000);
    // The new game arrives first; the one that waited keeps its name and is marked as offline.
    expect(uploads.map(({ gameName, offline }) => [gameName, offline])).toEqual([
      [`g-${gameTime}-0`, false],
      [`g-${offline}-0`, true],
    ]);
    await vi.waitFor(() => expect(queue()).toEqual([]));
    // The service, which now has the game, tells how the sessions stand.
    await vi.waitFor(() => expect(calls).toContain('Session/f/userSessions'));
  });

  it('leaves the games of a pupil who has signed out alone', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    TestBed.inject(PlayService);
    online = false;
    play(game('garage'), right(3), world);
    await vi.waitFor(() => expect(queue()).toHaveLength(1));
    online = true;
    // Sending is set off while the pupil is still signed in, so that the change of user below
    // falls into the pause before it.
    TestBed.inject(OfflineGamesService).savePendingGames(userId, store).subscribe();
    await vi.waitFor(() => expect(queue()).toHaveLength(1));
    store.user = { id: 1 };
    store.pendingGameSaves = [];
    // Games are sent two seconds after the connection is back.
    await new Promise((resolve) => setTimeout(resolve, 2200));
    expect(uploads).toEqual([]);
    // The game stays stored under the first pupil's id, although the store now belongs to somebody
    // else.
    expect(await TestBed.inject(StorageService).getJson(`${userId}_gamespending`)).toHaveLength(1);
  });
});
