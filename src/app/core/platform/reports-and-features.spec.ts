/*
 * Tests when error reports reach the reporting client and whom they name, what prepareEvent and
 * scrub drop or rewrite, and how features are switched on, announced and overridden. The first and
 * last groups get their services from Angular's injector and steer them through user, organisation
 * and features in AppStore; the middle one calls plain functions. Reports reach the client
 * asynchronously, so those tests wait for settled before they look at the mocks.
 */
import { TestBed } from '@angular/core/testing';
import type { ErrorEvent } from '@sentry/angular';
import localforage from 'localforage';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import { AdminService } from './admin.service';
import { ErrorReportService, REPORTING_CLIENT } from './error-report.service';
import { FeatureService } from './feature.service';
import { prepareEvent, scrub } from './report-filter';

describe('error reports', () => {
  const client = {
    enabled: true,
    record: vi.fn(),
    forgetSteps: vi.fn(),
    captureException: vi.fn(),
    captureMessage: vi.fn(),
    addBreadcrumb: vi.fn(),
    setUser: vi.fn(),
    setTags: vi.fn(),
    setContext: vi.fn(),
  };
  // Given to the service as REPORTING_CLIENT. Being a mock itself, it also shows whether the
  // client was started at all.
  const start = vi.fn(async () => client);
  const reported = { key: FeatureKey.errorReportsEnabled, isDisabled: false };
  let reports: ErrorReportService;
  let store: AppStore;

  beforeEach(() => {
    // Clears the recorded calls only; start keeps its implementation and still hands out the
    // client.
    vi.clearAllMocks();
    // All tests share this one object, and the logout test leaves it switched off.
    client.enabled = true;
    // The environment is a shared object too, so afterEach puts these two fields back for whatever
    // runs next.
    Object.assign(environment, { production: true, errorReportHost: 'reports.example' });
    TestBed.configureTestingModule({ providers: [{ provide: REPORTING_CLIENT, useValue: start }] });
    reports = TestBed.inject(ErrorReportService);
    store = TestBed.inject(AppStore);
  });
  afterEach(() => Object.assign(environment, { production: false, errorReportHost: null }));
  // A timer fires after the pending promise callbacks, so a chain of already resolved promises has
  // run to its end by then.
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  it('sends critical reports from production builds only, the others with the feature only', async () => {
    reports.captureException(new Error('ordinary'));
    reports.addBreadcrumb({ category: 'a', message: 'b' });
    await settled();
    expect(start).not.toHaveBeenCalled();

    // The feature is still missing here; a critical report needs only the production build.
    reports.captureCritical(new Error('critical'), { tags: { startup_stage: 'x' } });
    await settled();
    expect(client.captureException).toHaveBeenCalledWith(expect.any(Error), {
      tags: { 'dv.critical': 'true', startup_stage: 'x' },
    });

    store.features = [reported];
    reports.captureException(new Error('ordinary'));
    await settled();
    expect(client.captureException).toHaveBeenCalledTimes(2);

    // The feature stays on, yet the count stays at two: outside production even a critical report
    // is dropped.
    environment.production = false;
    reports.captureCritical(new Error('at home'));
    await settled();
    expect(client.captureException).toHaveBeenCalledTimes(2);
  });

  it('names the user while signed in, and collects nothing after the logout', async () => {
    store.features = [reported];
    store.user = { id: 7, username: 'mila' };
    store.org = { id: 1, type: 's', fullType: 'school' };
    reports.loginReporting();
    await settled();
    expect(client.setUser).toHaveBeenCalledWith(expect.objectContaining({ id: 7, username: 'mila' }));
    // Only the replay feature starts the recording; reports alone leave it off.
    expect(client.record).toHaveBeenLastCalledWith(false);
    store.features = [reported, { key: FeatureKey.errorReportReplayEnabled, isDisabled: false }];
    // Called again so that the feature added just above takes effect.
    reports.loginReporting();
    await settled();
    expect(client.record).toHaveBeenLastCalledWith(true);
    reports.resetReporting();
    await settled();
    expect(client.record).toHaveBeenLastCalledWith(false);
    expect(client.setUser).toHaveBeenLastCalledWith({ ip_address: '{{auto}}' });
    // JSON leaves out undefined fields, so this accepts tags that are named but set to undefined,
    // which is how a tag is emptied.
    expect(JSON.stringify(client.setTags.mock.lastCall)).toBe('[{}]');
    expect(client.enabled).toBe(false);
    // Even a critical report must not switch the client on again after the logout.
    reports.captureCritical(new Error());
    await settled();
    expect(client.enabled).toBe(false);
  });
});

describe('an event on its way to the reporting service', () => {
  const event = (value = 'text', more: Partial<ErrorEvent> = {}): ErrorEvent => ({
    type: undefined,
    exception: { values: [{ type: 'Error', value }] },
    ...more,
  });
  // The name alone makes prepareEvent treat this as a failed request. It has no method, so the
  // title leaves that part out and the fingerprint says "unknown".
  const http = (status: number, url: string, error?: object) => ({
    name: 'HttpErrorResponse',
    status,
    url,
    error,
    headers: {},
  });

  it.each([
    ['a refused sign-in', http(401, 'https://api.example/auth3/email')],
    ['a missing right', http(403, 'https://api.example/org/7', { code: 'authz_denied' })],
    ['a sound that may not play yet', { name: 'NotAllowedError', message: 'play() failed' }],
    ['an icon that was not waited for', { message: 'Error retrieving icon :a! Http failure response for a.svg: 0 ' }],
  ])('is dropped for %s', (_what, originalException) => {
    // Each row meets another reason to drop: status 401 under /auth3/, the code authz_denied, a
    // NotAllowedError whose message names play, and an icon error ending in status 0.
    expect(prepareEvent(event(), { originalException })).toBeNull();
  });

  it('groups failed requests by what was asked for', () => {
    // The query is cut off, the segment 7 becomes :id, and 503 is at least 500, hence "backend".
    // Another organisation's id would give the same fingerprint.
    const sent = prepareEvent(event(), { originalException: http(503, 'https://api.example/org/7/users?jwt=secret') })!;
    expect(sent).toMatchObject({
      exception: { values: [{ type: 'HttpErrorResponse', value: 'HTTP 503 /org/:id/users' }] },
      tags: { 'http.status': '503', 'error.origin': 'backend' },
      fingerprint: ['http-error-v3', 'unknown', '503', '/org/:id/users'],
    });
  });

  it('carries no token, key or query, wherever they stand', () => {
    // The hint is empty and the text isn't taken for a failed request, so the event goes straight
    // to scrub. Only query_string is dropped by its key; the other places rely on the cleaning of
    // their text. The digits tell which one has leaked when this fails.
    const sent = prepareEvent(
      event('Http failure response for https://a.example/auth/key/secret9?x=secret1: 500', {
        request: { url: 'https://a.example/play#secret2', query_string: 'token=secret3' },
        extra: { 'http.url': 'https://a.example/auth3/magic-link/secret4' },
        breadcrumbs: [
          { data: { from: '/public/subscription/retrial/secret8/s/1', to: '/manage/subscriptions/jwt/secret0' } },
          {
            data: {
              from: '/subscription2/school/retrial/secret7/s/1',
              to: '/auth/key/secret5',
              url: 'https://a.example/graphql?token=secret6',
            },
          },
        ],
      }),
      {},
    );
    expect(JSON.stringify(sent)).not.toContain('secret');
    // Ordinary text with a slash and a question mark must survive. The Date comes back as it is,
    // since scrub rebuilds only arrays and plain objects.
    expect(scrub({ message: 'What is 3 / 4?', when: new Date(0) })).toEqual({
      message: 'What is 3 / 4?',
      when: new Date(0),
    });
  });
});

describe('features', () => {
  let store: AppStore;
  let features: FeatureService;

  beforeEach(async () => {
    // What one test has stored must not count as already known in the next.
    await localforage.clear();
    store = TestBed.inject(AppStore);
    features = TestBed.inject(FeatureService);
    store.user = { id: 7 };
    store.org = { id: 1 };
  });

  it('are on for the organisation unless they are off for the user', () => {
    store.features = [
      { key: FeatureKey.naplan, isDisabled: false },
      { key: FeatureKey.speechSynthesis, isDisabled: true },
    ];
    expect(features.isFeatureEnabled(FeatureKey.naplan)).toBe(true);
    expect(features.isFeatureEnabled(FeatureKey.speechSynthesis)).toBe(false);
    expect(features.isFeatureDisabled(FeatureKey.speechSynthesis)).toBe(true);
    // No leavers feature is set, so only the manager flag below turns this on.
    expect(features.isLeaversFeatureEnabled()).toBe(false);
    store.isManager = true;
    expect(features.isLeaversFeatureEnabled()).toBe(true);
  });

  it('are announced once when they are new, and never by a device that keeps nothing', async () => {
    const news: string[] = [];
    features.featureEnabled$.subscribe(({ key }) => news.push(key));
    store.features = [{ key: FeatureKey.leavers }];
    // The first run has nothing stored to compare with, so it announces nothing. The second finds
    // naplan new, and the third finds no change.
    await features.detectFeatureChanges();
    store.features = [{ key: FeatureKey.leavers }, { key: FeatureKey.naplan }];
    await features.detectFeatureChanges();
    await features.detectFeatureChanges();
    expect(news).toEqual([FeatureKey.naplan]);
    vi.spyOn(console, 'warn').mockReturnValue();
    // Reading the storage now fails, and the detection must still resolve instead of throwing.
    vi.spyOn(localforage, 'getItem').mockRejectedValue(new Error('blocked'));
    await expect(features.detectFeatureChanges()).resolves.toBeUndefined();
    vi.restoreAllMocks();
  });

  it('are all on under the staff override, until the next logout', () => {
    const admin = TestBed.inject(AdminService);
    // Taken before the override is on, so the later reads show that it follows the change.
    const naplan = features.featureOrAdmin(FeatureKey.naplan);
    // Sends the text key by key and returns what the last key gave.
    const type = (text: string) => [...text].map((key) => admin.processKeyPress({ key } as KeyboardEvent)).at(-1);
    // One wrong letter in the middle breaks the word; capitals, as below, don't matter.
    expect(type('backxstage')).toBeUndefined();
    expect(naplan()).toBe(false);
    expect(type('BACKSTAGE')).toBe(true);
    expect(naplan()).toBe(true);
    // Resetting the store has to end the override as well, or the next user of the device would
    // inherit it.
    store.reset();
    expect([naplan(), admin.enabled(), admin.isEnabled()]).toEqual([false, false, false]);
  });
});
