import { Service } from '@angular/core';
import localforage from 'localforage';
import { defer, type Observable } from 'rxjs';
import { withTimeout } from '#app/core/platform/with-timeout';
import { endTransactionsWithPage } from './end-with-page';
import { SQL_DRIVER, sqlDriver } from './sql-driver';

export const STORAGE_TIMEOUT_MS = 6000;

endTransactionsWithPage();

/** The drivers in order of preference: the first one that works on the device keeps the data. */
const storageConfig = {
  name: '_qlvo',
  driver: [localforage.INDEXEDDB, localforage.WEBSQL, localforage.LOCALSTORAGE, SQL_DRIVER],
};
// The driver must be known before any other call: the store takes no settings once it is in use.
void localforage.defineDriver(sqlDriver());
localforage.config(storageConfig);

/**
 * Where only the phone's database works, the library's shared store has given up before it knew that driver; a new one
 * takes it.
 */
const deviceStore =
  storageConfig.driver.find((driver) => localforage.supports(driver)) === SQL_DRIVER
    ? localforage.createInstance(storageConfig)
    : localforage;

const timed = <T>(operation: Promise<T>, label: string) =>
  withTimeout(operation, `storage ${label}`, STORAGE_TIMEOUT_MS);

/**
 * Keeps data on the device. No call hangs: a stuck database becomes an ordinary failure, though a write may still be
 * carried out after it has counted as failed.
 */
@Service()
export class StorageService {
  private database: LocalForage = deviceStore;

  getItem<T = unknown>(key: string): Promise<T | null> {
    return timed(this.database.getItem<T>(key), 'getItem');
  }

  async setItem(key: string, value: unknown): Promise<void> {
    await timed(this.database.setItem(key, value), 'setItem');
  }

  /**
   * Writes what must not be lost even if the page goes in the next moment. An ordinary write needs the page to live
   * until the database has answered; this one is handed over whole before the call returns, ahead of those not yet
   * begun.
   */
  async setItemAtOnce(key: string, value: unknown): Promise<void> {
    const { _dbInfo: info } = localforage as { _dbInfo?: { db?: IDBDatabase; storeName: string } };
    if (this.getDriver() !== localforage.INDEXEDDB || !info?.db) return this.setItem(key, value);
    const { db, storeName } = info;
    const written = new Promise((resolve, reject) => {
      const transaction = db.transaction(storeName, 'readwrite');
      transaction.oncomplete = resolve;
      transaction.onabort = () => reject(transaction.error);
      transaction.objectStore(storeName).put(value, key);
      transaction.commit?.();
    });
    // If the connection to the database was lost, an ordinary write opens it again.
    await timed(
      written.catch(() => localforage.setItem(key, value)),
      'setItemAtOnce',
    );
  }

  storeJsonAtOnce(key: string, value: unknown): Promise<void> {
    return this.setItemAtOnce(key, JSON.stringify(value));
  }

  removeItem(key: string): Promise<void> {
    return timed(this.database.removeItem(key), 'removeItem');
  }

  clear(): Promise<void> {
    return timed(this.database.clear(), 'clear');
  }

  getKeys(): Promise<string[]> {
    return timed(this.database.keys(), 'getKeys');
  }

  /** Reads a text that holds JSON; fails when it isn't JSON. */
  async getJson<T = unknown>(key: string): Promise<T | null> {
    const text = await this.getItem<string>(key);
    return text ? (JSON.parse(text) as T) : null;
  }

  async storeJson(key: string, value: unknown): Promise<void> {
    await timed(this.database.setItem(key, JSON.stringify(value)), 'storeJson');
  }

  getItem$<T = unknown>(key: string): Observable<T | null> {
    return defer(() => this.getItem<T>(key));
  }

  setItem$(key: string, value: unknown): Observable<void> {
    return defer(() => this.setItem(key, value));
  }

  /**
   * Lets the browser's local storage keep everything until the next start. That gets a store of its own: the former one
   * would mix up the two if its database opened late after all.
   */
  async useLocalStorage(): Promise<void> {
    // The second driver is for phones without local storage.
    const drivers = [localforage.LOCALSTORAGE, SQL_DRIVER];
    this.database = localforage.createInstance({ ...storageConfig, driver: drivers });
    await this.database.ready();
  }

  /** Name of the driver in use; `localforage.LOCALSTORAGE` after persistent storage has failed its probe. */
  getDriver(): string {
    return this.database.driver();
  }

  getStorage(): LocalForage {
    return this.database;
  }
}
