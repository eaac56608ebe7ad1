import { inTab } from './in-tab';

/** Values of a tab whose storage the browser refuses, as in some frames. They last as long as the page. */
const unkept = new Map<string, string>();

/** Keeps values for one tab until it is closed, also while the tab shows pages of other sites. */
export const tabMemory = {
  /** Gives null also for what can't be read. */
  get<T>(key: string): T | null {
    const text = unkept.get(key);
    if (text) return JSON.parse(text) as T;
    return inTab((storage) => JSON.parse(storage.getItem(key) ?? 'null') as T | null) ?? null;
  },

  /** @param value JSON text; null removes the value */
  set(key: string, value: string | null): void {
    unkept.delete(key);
    const isKept = inTab((storage) => {
      if (value === null) storage.removeItem(key);
      else storage.setItem(key, value);
      return true;
    });
    if (!isKept && value !== null) unkept.set(key, value);
  },

  /** Forgets everything, when the tab goes to another user. */
  clear(): void {
    unkept.clear();
    inTab((storage) => storage.clear());
  },
};
