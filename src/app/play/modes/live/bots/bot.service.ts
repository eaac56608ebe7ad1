import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { type Bot, BotsService } from './bots.service';
import { drawBots, usualCount } from './draw-bots';

/** Makes the simulated players who come and go on the tiles of the Festival's stages. */
@Service()
export class BotService {
  private readonly store = inject(AppStore);
  private readonly roster = inject(BotsService);
  private count = usualCount;

  /** @param seed key of the stage's next game */
  generateBots(seed: number): Bot[] {
    const config = this.store.serverConfig;
    // Without a server for the Festival no people come, so from then on there are more bots.
    if (config && !config.servers?.f) this.count = { min: 13, max: 25 };
    return drawBots(seed, this.count, this.roster.all);
  }
}
