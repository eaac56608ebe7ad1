const databaseName = 'qlvo-video-cache';
const storeName = 'videos';
/** Milliseconds. */
const CACHE_TTL = 7 * 86_400_000;

/** The device's database of game videos. Records are dropped after a week; without database support there are none. */
export class VideoCache {
  private readonly database = this.open().catch((failure) => {
    console.error('Failed to initialize IndexedDB:', failure);
    return null;
  });

  async clear(): Promise<void> {
    try {
      const videos = await this.videos();
      if (videos) await settled(videos.clear());
    } catch (failure) {
      console.error('Error clearing IndexedDB cache:', failure);
    }
  }

  private async open(): Promise<IDBDatabase> {
    const request = indexedDB.open(databaseName, 1);
    request.onupgradeneeded = () => {
      const videos = request.result.createObjectStore(storeName, { keyPath: 'url' });
      videos.createIndex('timestamp', 'timestamp', { unique: false });
    };
    const database = await settled(request);
    this.cleanupOldEntries(database);
    return database;
  }

  private cleanupOldEntries(database: IDBDatabase): void {
    const index = database.transaction(storeName, 'readwrite').objectStore(storeName).index('timestamp');
    const request = index.openCursor(IDBKeyRange.upperBound(Date.now() - CACHE_TTL));
    request.onsuccess = () => {
      request.result?.delete();
      request.result?.continue();
    };
  }

  private async videos(): Promise<IDBObjectStore | undefined> {
    return (await this.database)?.transaction(storeName, 'readwrite').objectStore(storeName);
  }
}

const settled = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
