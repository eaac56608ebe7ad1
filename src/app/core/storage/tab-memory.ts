/** What one tab keeps until it is closed, also while it shows the pages of others. Some frames may keep nothing. */
export const tabMemory = {
  get<T>(key: string): T | null {
    try {
      return JSON.parse(sessionStorage.getItem(key) ?? 'null') as T | null;
    } catch {
      return null;
    }
  },

  /** @param value as JSON; none: it is forgotten */
  set(key: string, value: string | null): void {
    try {
      if (value === null) sessionStorage.removeItem(key);
      else sessionStorage.setItem(key, value);
    } catch {
      // then it lasts as long as the page
    }
  },

  /** The tab goes to another user. */
  clear(): void {
    try {
      sessionStorage.clear();
    } catch {
      // there is nothing
    }
  },
};
