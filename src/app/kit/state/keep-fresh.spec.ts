/*
 * Checks under fake timers that a renewal replaces the rows when it succeeds, leaves them when it
 * fails, and is dropped once other rows are chosen. Each test gets its list from `listOf` and
 * moves the clock with `pass`; a first `pass(0)` lets the loader answer, and from there the first
 * period counts.
 */
import { resource, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { keepFresh } from './keep-fresh';

describe('rows that are renewed', () => {
  const period = 1000;

  /** A list of one row, which names the class that is chosen and how it was read. */
  function listOf(read: () => Promise<string[] | undefined>) {
    const chosen = signal('Owls');
    return TestBed.runInInjectionContext(() => {
      const rows = resource({ params: chosen, loader: async ({ params }) => [`${params}, loaded`] });
      const due = keepFresh(rows, () => period, read);
      return { chosen, rows, due };
    });
  }

  /** Lets time pass, with the loads and effects that fall due. */
  async function pass(ms: number): Promise<void> {
    // This tick starts the loads that are due; the one after the wait lets the effect in
    // `keepFresh` see what arrived and set its next timer.
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  }

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
  });
  afterEach(() => void vi.useRealTimers());

  it('stay when a renewal fails, and are renewed a period later', async () => {
    const read = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(['Owls, renewed']);
    const { rows, due } = listOf(read);
    await pass(0);
    await pass(period);
    expect([read.mock.calls.length, rows.value()]).toEqual([1, ['Owls, loaded']]);
    expect(due()).toBe(Date.now() + period);
    await pass(period);
    expect(rows.value()).toEqual(['Owls, renewed']);
    await pass(period);
    // Setting the renewed rows starts another period, so the reads fall at 1000, 2000 and 3000 ms.
    expect(read).toHaveBeenCalledTimes(3);
  });

  it('give way to the rows of another choice, even if they arrive right after it', async () => {
    let arrive!: (rows: string[]) => void;
    const { chosen, rows } = listOf(() => new Promise((resolve) => (arrive = resolve)));
    await pass(0);
    await pass(period);
    chosen.set('Robins');
    // No tick has run the effect's cleanup yet, so the changed snapshot alone makes `renew` drop
    // this answer.
    arrive(['Owls, renewed']);
    await vi.advanceTimersByTimeAsync(0);
    await pass(0);
    expect(rows.value()).toEqual(['Robins, loaded']);
  });
});
