const databaseName = 'qlvo-video-cache';
const storeName = 'videos';
/** Milliseconds. */
const CACHE_TTL = 7 * 86_400_000;

/**
 * The device's database of game videos. No screen adds any now; those that are there are dropped after a week. Without
 * database support there are none.
 */
export class VideoCache {
  /** Null until the database is open. */
  private database: IDBDatabase | null = null;

  constructor() {
    try {
      const request = indexedDB.open(databaseName, 1);
      request.onupgradeneeded = () => {
        const videos = request.result.createObjectStore(storeName, { keyPath: 'url' });
        videos.createIndex('timestamp', 'timestamp', { unique: false });
      };
      request.onsuccess = () => this.use(request.result);
      request.onerror = () => console.error('IndexedDB error:', request.error);
    } catch (failure) {
      console.error('Failed to initialize IndexedDB:', failure);
    }
  }

  /** Empties the database, and never fails. */
  async clear(): Promise<void> {
    try {
      const request = this.videos()?.clear();
      if (!request) return;
      await new Promise<void>((resolve) => {
        request.onsuccess = () => resolve();
        request.onerror = () => resolve(console.error('Error clearing IndexedDB cache:', request.error));
      });
    } catch (failure) {
      console.error('Error accessing IndexedDB:', failure);
    }
  }

  private use(database: IDBDatabase): void {
    this.database = database;
    // Closing lets another page renew or remove the database, which would otherwise wait for this one.
    database.onversionchange = () => {
      database.close();
      this.database = null;
    };
    database.onclose = () => (this.database = null);
    try {
      this.cleanupOldEntries();
    } catch (failure) {
      console.error('Error cleaning up old entries:', failure);
    }
  }

  private cleanupOldEntries(): void {
    const old = IDBKeyRange.upperBound(Date.now() - CACHE_TTL);
    const request = this.videos()?.index('timestamp').openCursor(old);
    if (!request) return;
    request.onsuccess = () => {
      request.result?.delete();
      request.result?.continue();
    };
  }

  private videos(): IDBObjectStore | undefined {
    return this.database?.transaction(storeName, 'readwrite').objectStore(storeName);
  }
}
