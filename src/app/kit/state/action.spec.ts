/*
 * Checks which calls of an action run, wait or are dropped, and how and to whom a failure is told.
 * The alert method of the notices service is replaced by one that collects messages in an array,
 * so a test can compare what the user would be told with the returned values and the busy and
 * failure signals. No translations are loaded, so a translated text equals its key.
 */
import { createEnvironmentInjector, EnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { NoAnswerError } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { action, type ActionOptions } from './action';
import { GoneError } from './gone';

describe('action', () => {
  const error = new Error('refused');
  // An action injects its services when it is made, so it needs an injection context; calling it
  // later needs none.
  const make = (work: () => Promise<unknown>, options?: ActionOptions) =>
    TestBed.runInInjectionContext(() => action(work, options));
  const alerts: unknown[] = [];

  beforeEach(() => {
    // Emptied in place, as the one array serves all the tests.
    alerts.length = 0;
    vi.spyOn(console, 'warn').mockReturnValue();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    vi.spyOn(TestBed.inject(NoticesService), 'alert').mockImplementation(async ({ message }) => {
      alerts.push(message);
    });
  });

  // Both presses give false for different reasons: the first ran and failed, the second never ran.
  // The work is set to fail once only, so the later run succeeds and clears the failure.
  it('does nothing at a second press, and forgets a failure at the next run', async () => {
    const work = vi.fn().mockRejectedValueOnce(error).mockResolvedValue(undefined);
    const save = make(work);
    const presses = [save(), save()];
    expect(save.busy()).toBe(true);
    expect(await Promise.all(presses)).toEqual([false, false]);
    expect(work).toHaveBeenCalledOnce();
    expect(save.failure()?.error).toBe(error);

    expect(await save()).toBe(true);
    expect([save.busy(), save.failure()]).toEqual([false, null]);
  });

  // A call is compared with the latest one only, and by content, as each press passes a new
  // object. Of true, true, false, false, true the second and fourth repeat their forerunner and
  // give false; the last runs although true was asked for before. So three runs begin: true,
  // false, true.
  it('does what else is asked for meanwhile, one after the other', async () => {
    const begun: unknown[] = [];
    const ends: (() => void)[] = [];
    const set = TestBed.runInInjectionContext(() =>
      action((state: { on: boolean }) => {
        begun.push(state.on);
        return new Promise<void>((resolve) => ends.push(resolve));
      }),
    );
    const presses = [true, true, false, false, true].map((on) => set({ on }));
    // Each run is held open until its end is called here, which shows that the next one doesn't
    // begin earlier and that busy stays true between them.
    for (let run = 0; run < 3; run++) {
      await vi.waitFor(() => expect(begun).toHaveLength(run + 1));
      expect(set.busy()).toBe(true);
      ends[run]!();
    }
    expect(await Promise.all(presses)).toEqual([true, false, true, false, true]);
    expect([begun, set.busy()]).toEqual([[true, false, true], false]);
  });

  // The arguments differ, so without the opens option the second call would wait its turn and open
  // as well.
  it('opens nothing else while something is on its way', async () => {
    const opened: string[] = [];
    const open = TestBed.runInInjectionContext(() =>
      action(async (name: string) => void opened.push(name), { opens: true }),
    );
    expect(await Promise.all([open('name'), open('icon')])).toEqual([true, false]);
    expect(opened).toEqual(['name']);
  });

  // The rows show the order of choice: the action's own key, then one for what is gone, then a
  // general text that depends on the connection. A function that returns null falls through to the
  // next choice, and a refusal without a message ends at the general text.
  it.each<{ options: ActionOptions; failure?: object; online: boolean; key: string }>([
    { options: {}, online: true, key: 'failure.notDone' },
    { options: {}, online: false, key: 'failure.notDoneOffline' },
    { options: { failureKey: 'own' }, online: true, key: 'own' },
    { options: { failureKey: (given) => (given === error ? 'known' : null) }, online: true, key: 'known' },
    { options: { failureKey: () => null }, online: true, key: 'failure.notDone' },
    { options: { failureKey: 'beside', inline: true }, online: true, key: 'beside' },
    { options: {}, failure: { name: 'ERROR', status: 'inUse' }, online: true, key: 'failure.notDone' },
    { options: {}, failure: new GoneError(), online: true, key: 'failure.gone' },
  ])('tells a failure as $key', async ({ options, failure = error, online, key }) => {
    TestBed.inject(NetworkStatusService).setOnline(online);
    const save = make(() => Promise.reject(failure), options);
    await save();
    expect(save.failure()?.text).toBe(key);
    // An inline failure is left to the screen, so only its signal carries the text while the
    // screen is there.
    expect(alerts).toEqual(options.inline ? [] : [{ key }]);
  });

  it('gives the service’s own words for a refusal', async () => {
    const refusal = { name: 'ERROR', status: 'eventNotFound', data: { message: 'This tournament is over.' } };
    await make(() => Promise.reject(refusal))();
    expect(alerts).toEqual([{ key: 'failure.refused', params: { message: 'This tournament is over.' } }]);
  });

  // The screen is left before the failure, right after it, or 1500 ms later, when the text counts
  // as read unless the store is still loading. In the last two rows the user changes too, and the
  // message must not reach somebody else.
  it.each([
    { told: 'once to whoever has left the screen', leaves: 'before', inline: true, alerts: 1 },
    { told: 'once to whoever leaves before they can have read it', leaves: 'at once', inline: true, alerts: 1 },
    { told: 'once to whoever waits for the next page', leaves: 'later', waits: true, inline: true, alerts: 1 },
    { told: 'on the screen alone to whoever reads it there', leaves: 'later', inline: true, alerts: 0 },
    { told: 'once by an alert over the screen', leaves: 'at once', inline: false, alerts: 1 },
    { told: 'by the work itself', leaves: 'before', inline: 'only', alerts: 0 },
    { told: 'to no other user', leaves: 'before', inline: true, next: { id: 2 }, alerts: 0 },
    { told: 'to nobody after a logout', leaves: 'at once', inline: true, next: null, alerts: 0 },
  ] as const)('tells a failure $told', async ({ leaves, waits, inline, next, alerts: count }) => {
    // Only the timeouts are faked, so that promises still settle by themselves and the test can
    // await the action.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const store = TestBed.inject(AppStore);
    store.user = { id: 1 };
    store.loading = !!waits;
    // An injector of its own plays the screen: destroying it triggers the DestroyRef that the
    // action has injected.
    const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const leave = () => {
      // The user changes before the screen is destroyed, so whatever runs on the destruction
      // already meets the new one. Null stands for a logout, hence the comparison with undefined.
      if (next !== undefined) store.user = next;
      screen.destroy();
    };
    // Filled when the work starts, which happens within the call of save, so it can be used right
    // after.
    let fail!: (error: Error) => void;
    const work = () => new Promise((_, reject) => (fail = reject));
    const save = runInInjectionContext(screen, () => action(work, { inline }));
    const done = save();
    if (leaves === 'before') leave();
    fail(error);
    await done;
    if (leaves === 'later') vi.advanceTimersByTime(1500);
    if (leaves !== 'before') leave();
    vi.useRealTimers();
    expect(alerts).toHaveLength(count);
  });

  // The work itself ends the session, because the action notes the login state before it starts
  // and compares it after the failure. Silence needs both the logout and a missing answer.
  it('leaves it to the logout to say that the session has ended', async () => {
    const store = TestBed.inject(AppStore);
    store.isLoggedIn = true;
    await make(async () => {
      store.isLoggedIn = false;
      throw new NoAnswerError();
    })();
    expect(alerts).toEqual([]);
  });

  // The same error object is told through the notices service first; when the action then fails
  // with it, the first message remains the only one.
  it('adds no alert to that of the client', async () => {
    await TestBed.inject(NoticesService).failure(error, { message: 'Not saved' });
    expect(await make(() => Promise.reject(error))()).toBe(false);
    expect(alerts).toEqual(['Not saved']);
  });
});
