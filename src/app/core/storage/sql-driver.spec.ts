/*
 * Runs localforage on the phone's database driver with a test plugin, and checks that values
 * survive a second instance and that overlapping calls keep their order.
 */
import localforage from 'localforage';
import { sqlitePlugin } from '#testing/sqlite-plugin';
import { SQL_DRIVER, sqlDriver } from './sql-driver';

describe("the phone's database", () => {
  // Registers the driver without the test plugin again, under the same name.
  afterEach(() => localforage.defineDriver(sqlDriver()));

  it('is no choice in a browser', () => {
    expect(sqlDriver()._support).toBe(false);
  });

  it('gives back what it was given, in the order of the calls, also after a new start', async () => {
    await localforage.defineDriver(sqlDriver(sqlitePlugin()));
    const start = () => localforage.createInstance({ name: 'test', driver: SQL_DRIVER });
    const file = new Blob([new Uint8Array([0, 255, 7])], { type: 'audio/mpeg' });
    // The first key would break a statement that had it pasted in; the falsy values must not come
    // back as null.
    const values = { "o'; DROP TABLE entries; --": { a: [1, null] }, empty: '', no: false, zero: 0 };
    const before = start();
    for (const [key, value] of Object.entries({ ...values, file })) await before.setItem(key, value);
    // Turning the file into text takes time, so the removal has to wait or the entry would outlive
    // it.
    await Promise.all([before.setItem('gone', file), before.removeItem('gone')]);

    const store = start();
    for (const [key, value] of Object.entries(values)) expect(await store.getItem(key)).toEqual(value);
    expect(await store.getItem('file')).toMatchObject({ size: 3, type: 'audio/mpeg' });
    expect([await store.getItem('gone'), await store.length()]).toEqual([null, 5]);
    await store.clear();
    expect(await store.keys()).toEqual([]);
  });
});
