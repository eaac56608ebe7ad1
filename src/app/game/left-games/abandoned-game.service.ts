import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import { SharedRun } from '#app/core/state/shared-run';
import { Play2Api } from '#app/game/engine/saving/play2.api';
import { AbandonedGameStorage } from './abandoned-game.storage';
import type { TrackedGame } from './tracked-game';

/** Reports games that were left behind to the service. */
@Service()
export class AbandonedGameService {
  private readonly storage = inject(AbandonedGameStorage);
  private readonly api = inject(Play2Api);
  private readonly store = inject(AppStore);
  private readonly running = new SharedRun<void>();

  /**
   * Reports the games that were left behind. Whoever calls while a report is under way shares it, so that no game is
   * sent twice.
   * @param found is called with the games before they are sent
   */
  detectAndSubmitAbandonedGames(found?: (games: readonly TrackedGame[]) => void): Promise<void> {
    return this.running.join(this.store.user?.id, () => this.detect(found));
  }

  /** Sends the games. They stay on the device until the service has taken all of them. */
  async submitAbandonedGames(games: readonly TrackedGame[]): Promise<void> {
    try {
      const reply = await this.api.submitAbandonedGames(games);
      if (reply?.received === games.length) await this.storage.clearGames(games);
    } catch (failure) {
      console.warn(`Failed to submit abandoned games: ${errorToText(failure)}`);
    }
  }

  private async detect(found?: (games: readonly TrackedGame[]) => void): Promise<void> {
    const games = await this.storage.loadAbandonedGames().catch(() => []);
    if (!games.length) return;
    found?.(games);
    await this.submitAbandonedGames(games);
  }
}
