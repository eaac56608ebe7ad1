/*
 * Drives `QlvoApi`, and `DvApi` on both of its routes, against a fake HTTP backend and checks what
 * a caller receives, what the user is told and whether the session ends. A test starts a call,
 * `follow` records its stream, `answer` settles the one open request, and the faked clock is moved
 * on so that repeats and lazily loaded code can finish. The call has to start first, because
 * `answer` finds nothing to settle before a request is out. Dialogs and logouts end in mocks that
 * all tests share, so their calls are cleared after each test.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { hasLostAnswer, isUnjudged, isUnreachable, NoAnswerError } from './answer-of';
import { DvApi } from './dv.api';
import { type Effect, lostAnswerInterceptor } from './effect';
import { JwtService } from './jwt.service';
import { QlvoApi } from './qlvo.api';

const text = { title: 'Oh', message: 'Not saved' };

describe('the legacy client', () => {
  const message = { alert: vi.fn(), success: vi.fn() };
  const logout = vi.fn();
  let api: QlvoApi;
  let store: AppStore;
  let http: HttpTestingController;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([lostAnswerInterceptor])),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: MessageService, useValue: message },
        { provide: LogoutService, useValue: { logout, waitsForPage: () => false } },
      ],
    });
    api = TestBed.inject(QlvoApi);
    store = TestBed.inject(AppStore);
    http = TestBed.inject(HttpTestingController);
    store.isLoggedIn = true;
  });
  afterEach(() => {
    // Fails the test if a request is still open, so a call that was repeated against expectation
    // shows up here.
    http.verify();
    vi.clearAllMocks();
    vi.useRealTimers();
  });

  /** The call's whole course: its values, "failed" with what it failed with, "done". */
  const follow = (call: ReturnType<QlvoApi['post']>) => {
    // A failure is noted by its status where it has one. Status 0 stays 0, since `??` replaces
    // only null and undefined, and a refusal inside a reply shows its error text, such as "inUse",
    // because `read` puts that text in `status`.
    const course: unknown[] = [];
    call.subscribe({
      next: (value) => course.push(value),
      error: (failure) => course.push('failed', failure.status ?? failure),
      complete: () => course.push('done'),
    });
    return course;
  };
  const answer = (body: object | number) => {
    // An object becomes a successful reply, a number other than 0 an error with that status, and 0
    // a broken connection. `expectOne` also fails when two such requests are open at once.
    const request = http.expectOne((sent) => sent.url.includes('/e/Time/f/now'));
    if (typeof body === 'object') request.flush(body);
    else if (body) request.flush(null, { status: body, statusText: '' });
    else request.error(new ProgressEvent('error'));
  };

  // `ends` holds the arguments that `logout` of the logout service must get. A reply with neither
  // data nor token means that there is no session: code 15, with the reply itself as the reason.
  // An expired token gives code 16. A token alone is no such end, so that call delivers null.
  it.each([
    { reply: { data: { a: 1 } }, course: [{ a: 1 }, 'done'] },
    { reply: { data: null }, course: [null, 'done'] },
    { reply: { data: { a: 1 }, jwtToken: 'new' }, course: [{ a: 1, jwtToken: 'new' }, 'done'] },
    { reply: { jwtToken: 'new' }, course: [null, 'done'] },
    { reply: {}, course: ['done'], ends: [15, '{}'] },
    { reply: { data: { expired: true } }, course: ['done'], ends: [16, 'expired_token'] },
    { reply: { data: { error: 'inUse' } }, course: ['failed', 'inUse'] },
  ])('reads $reply', async ({ reply, course, ends }) => {
    const followed = follow(api.post('read', {}, 'Time', 'now'));
    answer(reply);
    // The logout service comes by a dynamic import, which the faked clock doesn't drive. The first
    // step brings the reply as far as that import, and the second finishes what follows it.
    await vi.advanceTimersByTimeAsync(50);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(50);
    expect(followed).toEqual(course);
    expect(logout.mock.calls).toEqual(ends ? [ends] : []);
    if ('jwtToken' in reply) expect(await TestBed.inject(JwtService).getJwt()).toBe('new');
  });

  // The same empty reply ends the session in the table above. Here the function's name makes it a
  // public lookup, which visitors without a session may use, so it delivers null instead.
  it('signs nobody out when a public lookup gets an empty reply', async () => {
    const followed = follow(api.post('read', {}, 'Viru', 'loadViruBySlug'));
    http.expectOne((sent) => sent.url.includes('loadViruBySlug')).flush({});
    await vi.advanceTimersByTimeAsync(50);
    await vi.dynamicImportSettled();
    expect([followed, logout.mock.calls]).toEqual([[null, 'done'], []]);
  });

  // A row without `label` leaves the retry status unchecked, while null demands that no status was
  // ever published. The two rows for a phone that differ in `text` and `effect` from the first
  // show what keeps a lost connection from ending quietly: an error text to show, or a write that
  // may have reached the server.
  it.each<{
    what: string;
    status: number;
    effect?: Effect;
    phone?: boolean;
    offline?: boolean;
    text?: typeof text;
    course: unknown[];
    label?: string | null;
  }>([
    { what: 'no connection in a browser', status: 0, course: ['failed', 0], label: 'offline' },
    { what: 'no connection on a phone', status: 0, phone: true, course: ['done'], label: 'offline' },
    { what: 'no connection on a phone, when saving', status: 0, phone: true, text, course: ['failed', 0] },
    {
      what: 'a line that breaks on a phone, when adding',
      status: 0,
      effect: 'once',
      phone: true,
      course: ['failed', 0],
    },
    { what: 'offline, when saving', status: 0, offline: true, text, course: ['failed', 0] },
    { what: 'offline', status: 503, offline: true, course: ['done'], label: 'offline' },
    { what: 'a failing server', status: 503, course: ['failed', 503], label: null },
    { what: 'a refusal', status: 404, text, course: ['failed', 404], label: 'error' },
  ])('ends after $what', async ({ status, effect = 'read', phone, offline, text, course, label }) => {
    store.isMobileBuild = !!phone;
    store.offline = !!offline;
    const followed = follow(api.post(effect, {}, 'Time', 'now', text));
    answer(status);
    // `publishFailure` sets the lasting label from a timer, so time has to pass before the label
    // is compared.
    await vi.advanceTimersByTimeAsync(400);
    await vi.dynamicImportSettled();
    expect(followed).toEqual(course);
    expect(message.alert.mock.calls).toEqual(text ? [[text]] : []);
    if (label !== undefined) expect(api.retryStatus.value).toBe(label);
  });

  // The first call has a retry limit of 0 and is still sent four times, since a time-out doesn't
  // depend on the limit.
  it('repeats a time-out for as long as it takes, and a lost connection as often as it may', async () => {
    const patient = follow(api.post('read', {}, 'Time', 'now'));
    for (let i = 0; i < 3; i++) {
      answer(408);
      expect(api.retryStatus.value).toBe('timeout');
      await vi.advanceTimersByTimeAsync(5000);
    }
    answer({ data: 1 });
    await vi.advanceTimersByTimeAsync(10);
    expect(patient).toEqual([1, 'done']);

    // The last argument is the retry limit. The first loss finds 1 retry left and is repeated, the
    // second finds 0 and fails.
    const once = follow(api.post('read', {}, 'Time', 'now', null, null, 1));
    answer(0);
    await vi.advanceTimersByTimeAsync(5000);
    answer(0);
    await vi.advanceTimersByTimeAsync(5000);
    expect(once).toEqual(['failed', 0]);
  });

  it('answers offline from a copy that holds no token, and only the user whose it is', async () => {
    // The middle parts say that the tokens are those of the users 7 and 8.
    const [own, others] = ['a.eyJzdWIiOjd9.b', 'a.eyJzdWIiOjh9.b'];
    const jwt = TestBed.inject(JwtService);
    await jwt.saveJwt(own);
    const online = follow(api.postOffline({}, 'Time', 'now'));
    // `postOffline` reads the token before it sends, so the request isn't there until pending
    // promises have run.
    await vi.advanceTimersByTimeAsync(1);
    answer({ data: { a: 1, pin: '1234' }, jwtToken: own });
    await vi.advanceTimersByTimeAsync(50);
    expect(online[0]).toEqual({ a: 1, pin: '1234', jwtToken: own });
    vi.useRealTimers();
    const kept = () => TestBed.inject(StorageService).getItem('Time_now');
    // The copy is written without the caller waiting for it, hence the polling. It lacks the PIN
    // and the token that the caller did get.
    await vi.waitFor(async () => expect(await kept()).toEqual({ userId: 7, data: { a: 1 } }));
    store.offline = true;
    // The copy belongs to user 7. With user 8's token the ids differ, and the answer is null
    // rather than somebody else's data.
    for (const [token, copy] of [
      [own, { a: 1 }],
      [others, null],
    ] as const) {
      await jwt.saveJwt(token);
      const offline = follow(api.postOffline({}, 'Time', 'now'));
      await vi.waitFor(() => expect(offline).toEqual([copy, 'done']));
    }
  });

  it.each([{ data: 1, jwtToken: 'old' }, { data: { expired: true } }, {}])(
    'leaves the next session alone when %o comes after the end of the one before',
    async (reply) => {
      const jwt = TestBed.inject(JwtService);
      // `post` notes the session when it is subscribed to, so the session has to end after this
      // line and before the reply. The late token is then not stored, and the late logout stops at
      // its comparison of sessions.
      const followed = follow(api.post('read', {}, 'Time', 'now'));
      await jwt.clearJwt();
      answer(reply);
      await vi.advanceTimersByTimeAsync(50);
      expect(followed.at(-1)).toBe('done');
      expect([await jwt.getJwt(), logout.mock.calls]).toEqual([null, []]);
    },
  );

  it('lets the same user in again although a call of the time between finds nobody signed in', async () => {
    const jwt = TestBed.inject(JwtService);
    // The middle part says that the token is user 7's.
    await jwt.saveJwt('a.eyJzdWIiOjd9.b');
    await jwt.clearJwt();
    const followed = follow(api.post('read', {}, 'Time', 'now'));
    // The empty reply starts a logout that must first load its service. No time is advanced before
    // the next sign-in, so that it falls into this gap.
    answer({});
    await jwt.saveJwt('a.eyJzdWIiOjd9.c');
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(50);
    expect([followed, logout.mock.calls]).toEqual([['done'], []]);
  });

  // If the address outlived the session, the next user's calls would go to the former
  // organisation's server.
  it('forgets the server of one organisation when the session ends', () => {
    api.baseUrlOverride = 'https://own.example';
    store.isLoggedIn$.next(false);
    expect(api.baseUrlOverride).toBeNull();
  });

  it('opens an export once, when the server has made it', async () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    const progress: number[] = [];
    api.progressChanged.subscribe((percent) => progress.push(percent));
    const followed = follow(api.delayedFileDownload({}, 'Time', 'now'));
    // Progress 10 makes the client ask again. Progress 100 ends the polling, and its relative
    // address is opened behind the base address of the API.
    answer({ data: { progress: 10 } });
    await vi.advanceTimersByTimeAsync(1);
    answer({ data: { progress: 100, url: 'files/1.csv' } });
    await vi.advanceTimersByTimeAsync(1);
    expect(followed.at(-1)).toBe('done');
    expect(progress).toEqual([10, 100]);
    expect(open.mock.calls.map(([address]) => String(address).replace(/^.*\/legacy/, ''))).toEqual(['/files/1.csv']);
  });

  // Both calls ask for audio, and only the type of the reply differs. The HTML page is refused
  // despite its charset suffix, and the 4 bytes of "song" pass.
  it('takes no start page for a file', () => {
    const files: unknown[] = [];
    for (const type of ['text/html; charset=utf-8', 'audio/mpeg']) {
      api.getFileDirectUrl('/song.mp3', 'audio/mpeg').subscribe({
        next: ({ size }) => files.push(size),
        error: () => files.push('failed'),
      });
      http.expectOne('/song.mp3').flush(new Blob(['song'], { type }));
    }
    expect(files).toEqual(['failed', 4]);
  });

  it.each([
    { what: 'without a connection', reply: 0, offline: true, isLost: true },
    { what: 'with the session', reply: {}, offline: false, isLost: false },
    { what: 'with an expired token', reply: { data: { expired: true } }, offline: false, isLost: false },
  ])('rejects a call that ends $what, and knows whether the line was lost', async ({ reply, offline, isLost }) => {
    store.offline = offline;
    // The handler is attached at once, which turns the rejection into a value that can be examined
    // after the clock has moved.
    const call = api.call('once', 'Time', 'now').catch((error: unknown) => error);
    answer(reply);
    await vi.advanceTimersByTimeAsync(50);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(50);
    const failure = await call;
    expect(failure).toBeInstanceOf(NoAnswerError);
    expect([isUnreachable(failure), hasLostAnswer(failure), isUnjudged(failure)]).toEqual([isLost, isLost, true]);
  });

  // A text in `failure` is shown as it is, true shows the server's own text with its markup
  // escaped, and null shows nothing. The call rejects in each case.
  it.each([
    { legacy: false, failure: 'Not saved', told: 'Not saved' },
    { legacy: true, failure: 'Not saved', told: 'Not saved' },
    { legacy: false, failure: true, told: '&lt;b&gt; is taken' },
    { legacy: true, failure: true, told: '&lt;b&gt; is taken' },
    { legacy: false, failure: null, told: null },
  ] as const)('rejects a refused write and tells $told (legacy: $legacy)', async ({ legacy, failure, told }) => {
    const dvApi = TestBed.inject(DvApi);
    vi.spyOn(dvApi, 'useOldApi').mockReturnValue(legacy);
    const options = { body: [5], legacy: { namespace: 'Band', func: 'rename' }, success: 'Saved', failure };
    const send = async (reply: object, status = 200) => {
      // The call and its answer run side by side, because the call can't settle until the request
      // is flushed. `allSettled` also holds a rejection, so the outcome can be compared as a
      // value.
      const [settled] = await Promise.allSettled([
        dvApi.call('once', 'POST', 'band/rename', options),
        vi.advanceTimersByTimeAsync(1).then(() => {
          const request = http.expectOne(({ url }) => url.endsWith(legacy ? '/e/Band/f/rename' : '/band/rename'));
          request.flush(legacy ? { data: reply } : reply, { status, statusText: '' });
        }),
      ]);
      await vi.dynamicImportSettled();
      return settled;
    };

    expect(await send({ ok: 1 })).toEqual({ status: 'fulfilled', value: { ok: 1 } });
    // The legacy route refuses inside a successful reply, the other one with status 500.
    const refused = await (legacy ? send({ error: '<b> is taken' }) : send({ message: '<b> is taken' }, 500));
    expect(refused.status).toBe('rejected');
    expect(message.success.mock.calls).toEqual([['Saved']]);
    expect(message.alert.mock.calls).toEqual(told ? [[{ title: '', message: told }]] : []);
  });

  // Unlike `call`, `post` of this client gives null after a failure. The caller's text is shown,
  // not the "own" that the server sent.
  it('tells a success and a failure once on either route of the account client', async () => {
    const dvApi = TestBed.inject(DvApi);
    for (const legacy of [true, false]) {
      vi.clearAllMocks();
      vi.spyOn(dvApi, 'useOldApi').mockReturnValue(legacy);
      const url = legacy ? '/e/Band/f/rename' : '/user/band/rename';
      const send = () => dvApi.post('once', 'band/rename', {}, 'Not saved', 'Saved', 'Band', 'rename', {});
      const saved = send();
      await vi.advanceTimersByTimeAsync(1);
      http.expectOne((sent) => sent.url.endsWith(url)).flush(legacy ? { data: { ok: 1 } } : { ok: 1 });
      expect(await saved).toEqual({ ok: 1 });
      const refused = send();
      await vi.advanceTimersByTimeAsync(1);
      http.expectOne((sent) => sent.url.endsWith(url)).flush({ message: 'own' }, { status: 500, statusText: '' });
      expect(await refused).toBeNull();
      await vi.dynamicImportSettled();
      expect(message.success.mock.calls).toEqual([['Saved']]);
      expect(message.alert.mock.calls).toEqual([[{ title: '', message: 'Not saved' }]]);
    }
  });
});
