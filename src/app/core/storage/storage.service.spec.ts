/*
 * Checks two promises of the storage service: a read that never settles fails once its time limit
 * is over, and JSON comes back as it went in.
 */
import { TestBed } from '@angular/core/testing';
import localforage from 'localforage';
import { StorageService } from './storage.service';

describe('StorageService', () => {
  afterEach(() => vi.restoreAllMocks().useRealTimers());

  it('turns a database that hangs into a failure', async () => {
    vi.useFakeTimers();
    vi.spyOn(localforage, 'getItem').mockReturnValue(new Promise(() => undefined));
    // The expectation is attached before the clock moves, so the rejection has a handler when it
    // comes. Awaiting it here would block for good, as the fake clock stands still until it is
    // advanced.
    const read = expect(TestBed.inject(StorageService).getJson('a')).rejects.toThrow(
      'storage getItem timed out after 6000ms',
    );
    await vi.advanceTimersByTimeAsync(6000);
    await read;
  });

  it('reads back what it stored; nothing for a missing or empty text, a failure for a damaged one', async () => {
    const storage = TestBed.inject(StorageService);
    await storage.storeJson('a', { b: [1] });
    expect(await storage.getJson('a')).toEqual({ b: [1] });
    await storage.setItem('a', '');
    expect([await storage.getJson('a'), await storage.getJson('missing')]).toEqual([null, null]);
    await storage.setItem('a', '{');
    await expect(storage.getJson('a')).rejects.toThrow(SyntaxError);
  });
});
