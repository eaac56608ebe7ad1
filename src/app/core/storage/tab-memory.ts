import { inTab } from './in-tab';

/** What one tab keeps until it is closed, also while it shows the pages of others. Some frames may keep nothing. */
export const tabMemory = {
  get: <T>(key: string): T | null => inTab((storage) => JSON.parse(storage.getItem(key) ?? 'null') as T) ?? null,

  /** @param value as JSON; none: it is forgotten */
  set: (key: string, value: string | null): void =>
    inTab((storage) => (value === null ? storage.removeItem(key) : storage.setItem(key, value))),

  /** The tab goes to another user. */
  clear: (): void => inTab((storage) => storage.clear()),
};
