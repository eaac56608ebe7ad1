import { inject, Service } from '@angular/core';
import { BehaviorSubject, filter, type Subscription } from 'rxjs';
import type { LiveGameType, LivePlayer } from '#app/game/engine/live/live-player';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { PlayService } from '#app/game/engine/play.service';
import type { RunningGame } from '#app/game/engine/running/running-game';
import type { LiveStage } from './stages/live-stage';

/** Loads everybody's score at the end of a live game. Each page provides its own. */
@Service({ autoProvided: false })
export class FinalRoster {
  private readonly play = inject(PlayService);
  private readonly vaultline = inject(VaultlineService);

  /** The players; empty until the game has ended, and when the service can't tell. */
  readonly users$ = new BehaviorSubject<LivePlayer[]>([]);

  loadAtEnd(game: RunningGame, type: LiveGameType, { timestamp, band$ }: LiveStage): Subscription {
    const key = this.play.getGameKey(type, timestamp, band$.value?.id);
    return game.stage$.pipe(filter(({ stage }) => stage === 'end')).subscribe(() => {
      this.vaultline.results(type, key).then(
        (users) => this.users$.next(users),
        (reason) => console.warn('The players of the stage are unknown', reason),
      );
    });
  }
}
