import { inTab } from './in-tab';

/** Where the browser refuses a tab's storage, as in some frames, it lasts as long as the page. */
const unkept = new Map<string, string>();

/** What one tab keeps until it is closed, also while it shows the pages of others. */
export const tabMemory = {
  get: <T>(key: string): T | null =>
    JSON.parse(unkept.get(key) ?? inTab((storage) => storage.getItem(key)) ?? 'null') as T | null,

  /** @param value as JSON; none: it is forgotten */
  set(key: string, value: string | null): void {
    unkept.delete(key);
    const isKept = inTab((storage) => {
      if (value === null) storage.removeItem(key);
      else storage.setItem(key, value);
      return true;
    });
    if (!isKept && value !== null) unkept.set(key, value);
  },

  /** The tab goes to another user. */
  clear(): void {
    unkept.clear();
    inTab((storage) => storage.clear());
  },
};
