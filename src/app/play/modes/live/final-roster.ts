import { inject, resource, Service, signal } from '@angular/core';
import { filter, type Subscription } from 'rxjs';
import type { LiveGameType } from '#app/game/engine/live/live-player';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { PlayService } from '#app/game/engine/play.service';
import type { RunningGame } from '#app/game/engine/running/running-game';
import type { LiveStage } from './stages/live-stage';

/** Loads everybody's score at the end of a live game. Each page provides its own. */
@Service({ autoProvided: false })
export class FinalRoster {
  private readonly play = inject(PlayService);
  private readonly vaultline = inject(VaultlineService);

  private readonly ended = signal<{ type: LiveGameType; key: string } | undefined>(undefined);
  /** The players; they are asked for when the game has ended. */
  readonly players = resource({
    params: this.ended,
    loader: ({ params: { type, key } }) => this.vaultline.results(type, key),
  });

  loadAtEnd(game: RunningGame, type: LiveGameType, { timestamp, band$ }: LiveStage): Subscription {
    const key = this.play.getGameKey(type, timestamp, band$.value?.id);
    return game.stage$.pipe(filter(({ stage }) => stage === 'end')).subscribe(() => this.ended.set({ type, key }));
  }
}
