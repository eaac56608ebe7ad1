/*
 * Moves a fake clock to both sides of the 60-second limit and counts how often the loader runs.
 */
import { PlayDataCache } from './play-data-cache';

it('asks once a minute for the same data, and again after a failure', async () => {
  vi.useFakeTimers({ now: 0 });
  const cache = new PlayDataCache();
  const load = vi.fn(async () => ({ bands: [1] }));
  const first = await cache.fetch('7:101:0', load);
  // Changes the caller's copy; the next answer must still be [1].
  first.bands.push(2);
  vi.setSystemTime(59_000);
  expect(await cache.fetch('7:101:0', load)).toEqual({ bands: [1] });
  vi.setSystemTime(61_000);
  await cache.fetch('7:101:0', load);
  expect(load).toHaveBeenCalledTimes(2);
  // This loader isn't counted, so the third call below shows that the failure wasn't kept.
  await expect(cache.fetch('8:101:0', () => Promise.reject(new Error('down')))).rejects.toThrow('down');
  await cache.fetch('8:101:0', load);
  expect(load).toHaveBeenCalledTimes(3);
  vi.useRealTimers();
});
