import localforage from 'localforage';
import type { SqlitePlugin } from '#app/core/platform/phone/phone-plugins';

/**
 * Keys and values in one table of the phone's database. Values are texts there; files are written as Base64. The library
 * of the key-value store calls these methods, through `sqlDriver`.
 */
export class SqlStore {
  /** The last call. The next one waits for it: a file takes longer to become a text than a number does. */
  private last: Promise<unknown> = Promise.resolve();

  private constructor(
    private readonly plugin: SqlitePlugin,
    private readonly database: string,
    private readonly serializer: LocalForageSerializer,
  ) {}

  static async open(plugin: SqlitePlugin, database: string): Promise<SqlStore> {
    await plugin.open({ database });
    const store = new SqlStore(plugin, database, await localforage.getSerializer());
    await store.query('CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value TEXT NOT NULL)');
    return store;
  }

  async getItem<T>(key: string): Promise<T | null> {
    const [row] = await this.query('SELECT value FROM entries WHERE key = ?', key);
    return row ? (this.serializer.deserialize(row['value']) as T) : null;
  }

  async setItem<T>(key: string, value: T): Promise<T> {
    const text = new Promise<string>((resolve, reject) =>
      this.serializer.serialize(value ?? null, (result, error) => (error ? reject(error) : resolve(result))),
    );
    await this.query('INSERT OR REPLACE INTO entries (key, value) VALUES (?, ?)', key, text);
    return value;
  }

  async removeItem(key: string): Promise<void> {
    await this.query('DELETE FROM entries WHERE key = ?', key);
  }

  async clear(): Promise<void> {
    await this.query('DELETE FROM entries');
  }

  async keys(): Promise<string[]> {
    return (await this.query('SELECT key FROM entries ORDER BY key')).map((row) => row['key']);
  }

  async key(index: number): Promise<string | null> {
    return (await this.keys())[index] ?? null;
  }

  async length(): Promise<number> {
    return (await this.keys()).length;
  }

  /** Visits the entries until `visit` gives a result. */
  async iterate<T, U>(visit: (value: T, key: string, count: number) => U): Promise<U | undefined> {
    const rows = await this.query('SELECT key, value FROM entries ORDER BY key');
    for (const [index, { key, value }] of rows.entries()) {
      const result = visit(this.serializer.deserialize(value) as T, key, index + 1);
      if (result !== undefined) return result;
    }
    return undefined;
  }

  private async query(statement: string, ...given: (string | Promise<string>)[]): Promise<Record<string, string>[]> {
    const before = this.last;
    const done = Promise.all([Promise.all(given), before]).then(([values]) =>
      this.plugin.query({ database: this.database, statement, values }),
    );
    this.last = Promise.allSettled([before, done]).then(() => undefined);
    return (await done).rows;
  }
}
