import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { AntiCheatRecentPage, AntiCheatReport } from './anti-cheat-records';

/** Reads what the service has recorded of games that no person may have played. */
@Service()
export class AntiCheatApi {
  private readonly nest = inject(NestService);

  /** The newest flagged games of all pupils. */
  recent(limit: number): Promise<AntiCheatRecentPage> {
    return this.nest.get('game/admin/antiCheat/recent', { limit });
  }

  report(userId: number, days: number): Promise<AntiCheatReport> {
    return this.nest.get(`game/admin/antiCheat/${userId}`, { days });
  }
}
