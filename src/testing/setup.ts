import 'fake-indexeddb/auto';
import { DateFactory } from '#app/core/display/date-factory';
import { serverClock } from '#app/core/state/server-clock';

// test files share their modules and the page: each leaves the date library in English, the device's clock right, nothing
// to press and no session
afterAll(async () => {
  serverClock.offsetMs = 0;
  document.body.replaceChildren();
  for (const cookie of document.cookie.split('; ')) document.cookie = `${cookie.split('=')[0]}=; path=/; max-age=0`;
  await DateFactory.setLocale('en-GB');
});

// what a test waits for may load code late, and the machine may be busy
vi.setConfig({ testTimeout: 30_000, hookTimeout: 30_000 });
const { waitFor } = vi;
vi.waitFor = (callback, options) => waitFor(callback, options ?? { timeout: 5000 });

// The database runs by immediates. Beneath a clock that stands still it would be shut, for the files that follow too.
const { setImmediate } = globalThis;
const { useFakeTimers } = vi;
vi.useFakeTimers = (config) => {
  useFakeTimers.call(vi, config);
  globalThis.setImmediate = setImmediate;
  return vi;
};
