import { Service } from '@angular/core';
import { NestService, type Query } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';

const LIMIT_MS = 30_000;

/**
 * Lets a read without an answer fail after a while. Otherwise a leaderboard on a classroom's wall would stand still for
 * good.
 */
const inTime = <T>(answer: Promise<T>) => withTimeout(answer, 'leaderboard', LIMIT_MS);

/**
 * Client of the leaderboard API. If that fails once, the user API answers the same paths until the client is loaded
 * anew. Only reads are then repeated there.
 */
@Service()
export class Podium extends NestService {
  readonly STATUS_URL = 'status';
  /** Whether the leaderboard API is used. Not every edition has one. */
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

  /**
   * Asks whether the leaderboard API is available. The answer counts whenever it arrives, even after a read has failed.
   */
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
