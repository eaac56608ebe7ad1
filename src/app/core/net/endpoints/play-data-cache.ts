import { Service } from '@angular/core';

const REUSED_FOR_MS = 60_000;

interface Entry {
  key: string;
  fetchedAt: number;
  response: Promise<unknown>;
}

/**
 * Keeps the answer to a request for play data for a minute, so that all who ask for it share one request. Each gets a
 * copy.
 */
@Service()
export class PlayDataCache {
  private entry: Entry | null = null;

  async fetch<T>(key: string, loader: () => Promise<T>): Promise<T> {
    const kept = this.entry;
    if (kept?.key === key && Date.now() - kept.fetchedAt < REUSED_FOR_MS) {
      return structuredClone(await kept.response) as T;
    }
    const entry: Entry = { key, fetchedAt: Date.now(), response: loader() };
    this.entry = entry;
    try {
      return structuredClone(await entry.response) as T;
    } catch (failure) {
      if (this.entry === entry) this.entry = null;
      throw failure;
    }
  }

  invalidate(): void {
    this.entry = null;
  }
}

export const playDataCacheKey = (userId?: number, orgId?: number, minimalAtm = false): string =>
  `${userId}:${orgId}:${minimalAtm ? 1 : 0}`;
