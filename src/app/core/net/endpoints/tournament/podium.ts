import { Service } from '@angular/core';
import { NestService, type Query } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';

const LIMIT_MS = 30_000;

/** A read without an answer fails in the end: a leaderboard on a classroom's wall would stand still for good. */
const inTime = <T>(answer: Promise<T>) => withTimeout(answer, 'leaderboard', LIMIT_MS);

/**
 * Client of the leaderboard API. Once that has failed, the user API answers the same paths until the client is started
 * anew. Only a read is repeated there.
 */
@Service()
export class Podium extends NestService {
  readonly STATUS_URL = 'status';
  /** Not every edition has a leaderboard API. */
  podiumAvailable = !!this.appInfo.config.podiumAPI;

  constructor() {
    super();
    if (this.podiumAvailable) void this.checkPodiumStatus();
  }

  override getBaseUrl(): string {
    return (this.podiumAvailable && this.appInfo.config.podiumAPI) || super.getBaseUrl();
  }

  override async get<T = unknown>(path: string, query?: Query): Promise<T> {
    if (!this.podiumAvailable) return inTime(super.get<T>(path, query));
    try {
      return await inTime(super.get<T>(path, query));
    } catch {
      console.warn('Podium request failed, switching to fallback API');
      this.podiumAvailable = false;
      return inTime(this.request<T>('GET', path, { query, base: super.getBaseUrl() }));
    }
  }

  /** Its answer decides whenever it arrives, also after a read has failed. */
  async checkPodiumStatus(): Promise<void> {
    try {
      const status = await super.get<{ available?: boolean } | null>(this.STATUS_URL);
      this.podiumAvailable = !!status?.available;
    } catch {
      console.warn('Podium initial status check failed, using fallback API');
      this.podiumAvailable = false;
    }
  }
}
