import 'fake-indexeddb/auto';
import { DateFactory } from '#app/core/display/date-factory';
import { saveFilesWith } from '#app/core/platform/save-file';

// test files share their modules: each leaves the date library in English and files to the browser
afterAll(async () => {
  await DateFactory.setLocale('en-GB');
  saveFilesWith(undefined);
});

// what a test waits for may load code late, and the machine may be busy
const { waitFor } = vi;
vi.waitFor = (callback, options) => waitFor(callback, options ?? { timeout: 5000 });
