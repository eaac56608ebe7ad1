import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { AntiCheatRecentPage, AntiCheatReport } from './anti-cheat-records';

/** Loads what the service has recorded about games that look as if no person had played them. */
@Service()
export class AntiCheatApi {
  private readonly nest = inject(NestService);

  /** The latest suspicious games of all pupils. */
  recent(limit: number): Promise<AntiCheatRecentPage> {
    return this.nest.get('game/admin/antiCheat/recent', { limit });
  }

  report(userId: number, days: number): Promise<AntiCheatReport> {
    return this.nest.get(`game/admin/antiCheat/${userId}`, { days });
  }
}
