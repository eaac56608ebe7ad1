/*
 * Runs untilLoaded on a fake clock and notes the second of each attempt.
 */
import { untilLoaded } from './once';

it('asks more and more seldom for what a page needs, until it is there or nobody needs it any more', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue(undefined);
  const asked: number[] = [];
  const start = Date.now();
  const load = (failures: number) => async () => {
    asked.push((Date.now() - start) / 1000);
    if (asked.length <= failures) throw new Error('lost');
  };
  await untilLoaded('No file', load(3));
  await vi.advanceTimersByTimeAsync(600_000);
  // The pauses double: 2, 4 and 8 seconds.
  expect(asked).toEqual([0, 2, 6, 14]);

  asked.length = 0;
  // The second failure still sets a timer, but when it fires 2 < 2 is false and nothing loads.
  await untilLoaded('No file', load(9), () => asked.length < 2);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(asked).toHaveLength(2);
  vi.useRealTimers();
});
