/*
 * Makes the first load fail and lets two callers ask at once each time, so that the counted loads
 * show both the sharing and the second try.
 */
import { TestBed } from '@angular/core/testing';
import { CsvExport } from './csv-export';
import { injectAsync } from './inject-async';

it('fetches code once for all who ask, and again after a failure', async () => {
  const loader = vi.fn(() => Promise.resolve(CsvExport));
  // Applies to one call only; later calls reach the loader above.
  loader.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'));
  const csv = TestBed.runInInjectionContext(() => injectAsync(loader));

  await Promise.all([csv(), csv()].map((asked) => expect(asked).rejects.toThrow('Failed to fetch')));
  expect(loader).toHaveBeenCalledTimes(1);

  const [service] = await Promise.all([csv(), csv()]);
  expect(service).toBe(TestBed.inject(CsvExport));
  expect(loader).toHaveBeenCalledTimes(2);
});
