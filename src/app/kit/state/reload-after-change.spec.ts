/*
 * Checks that a list ends up with the state after a change, whichever order the answers come in.
 * The loaders put their resolvers into `answers` in the order of the calls, so a test can answer
 * an old load late or not at all. The first test covers `reloadAfterChange`, the others
 * `showChange`, where the index 0 is the first load and 1 the one that `showChange` starts itself.
 */
import { resource } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { reloadAfterChange, showChange } from './reload-after-change';

it('shows the list after the change, though an older one was still on its way', async () => {
  const answers: ((list: string[]) => void)[] = [];
  const list = TestBed.runInInjectionContext(() =>
    resource({ loader: () => new Promise<string[]>((resolve) => answers.push(resolve)) }),
  );
  const ask = async (count: number) => {
    TestBed.tick();
    await vi.waitFor(() => expect(answers).toHaveLength(count));
  };
  await ask(1);
  reloadAfterChange(list);
  await ask(2);
  // The newer load is answered first; the empty list that follows belongs to the load that was
  // given up and must not replace it.
  answers[1](['one']);
  answers[0]([]);
  await vi.waitFor(() => expect(list.value()).toEqual(['one']));

  reloadAfterChange(list);
  await ask(3);
  reloadAfterChange(list);
  await ask(4);
  // Ending the third load put the shown value back in place, so the list never goes blank between
  // the two.
  expect(list.value()).toEqual(['one']);
  answers[2](['one', 'two']);
  answers[3](['one', 'two', 'three']);
  await vi.waitFor(() => expect(list.value()).toEqual(['one', 'two', 'three']));
});

describe('a form that is saved', () => {
  afterEach(() => vi.useRealTimers());

  async function save() {
    const answers: { resolve: (list: string[]) => void; reject: (failure: Error) => void }[] = [];
    const load = () => new Promise<string[]>((resolve, reject) => answers.push({ resolve, reject }));
    const list = TestBed.runInInjectionContext(() => resource({ loader: load }));
    TestBed.tick();
    answers[0].resolve(['old']);
    await vi.waitFor(() => expect(list.value()).toEqual(['old']));
    // From here on the test decides when the patience of 3000 ms runs out.
    vi.useFakeTimers();
    /** What the list shows at the moment when the form goes. */
    let seen: string[] | undefined;
    const gone = showChange(list, load).then(() => (seen = list.value()));
    return { list, answers, gone, seen: () => seen };
  }

  it('goes when the list shows the change, and not before', async () => {
    const { list, answers, gone, seen } = await save();
    // Still within the 3000 ms, so the form has to wait.
    await vi.advanceTimersByTimeAsync(2000);
    expect(seen()).toBeUndefined();
    answers[1].resolve(['new']);
    await gone;
    expect(seen()).toEqual(['new']);
    expect(list.isLoading()).toBe(false);
  });

  it.each(['fails', 'hangs'])('goes all the same when the load %s, which then begins anew', async (how) => {
    const { list, answers, gone } = await save();
    if (how === 'fails') answers[1].reject(new Error('lost'));
    else await vi.advanceTimersByTimeAsync(3000);
    await gone;
    TestBed.tick();
    // The third load is the one that `reloadAfterChange` began after `showChange` gave up on its
    // own.
    expect(answers).toHaveLength(3);
    answers[2].resolve(['new']);
    // Nobody waits for this answer any more: its promise has been rejected already, or its time is
    // over.
    answers[1].resolve(['late']);
    await vi.advanceTimersByTimeAsync(0);
    expect(list.value()).toEqual(['new']);
  });

  it('does not take back what was shown meanwhile', async () => {
    const { list, answers, gone } = await save();
    // This changes the snapshot that `showChange` remembered, so it drops its answer and loads
    // once more.
    list.set(['newer']);
    answers[1].resolve(['new']);
    await gone;
    expect(list.value()).toEqual(['newer']);
    expect(list.isLoading()).toBe(true);
  });
});
