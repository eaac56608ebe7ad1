/*
 * Fetches the results of one Festival stage from the server, with the stage's key as the last part
 * of the path.
 */
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { LivePlayer } from '#app/game/engine/live/live-player';

@Service()
export class FestivalApi {
  private readonly nest = inject(NestService);

  /** Who has played a stage, with their scores. */
  results(gameKey: string): Promise<LivePlayer[]> {
    return this.nest.vaultlineGet(`games/results/f/${gameKey}`);
  }
}
