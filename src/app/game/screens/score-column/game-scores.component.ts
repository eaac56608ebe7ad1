import { Component, input } from '@angular/core';
import type { Observable } from 'rxjs';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import type { RunningGame } from '#app/game/engine/running/running-game';

/** What the column shows of a simulated opponent. */
export interface ScoreColumnBot {
  /** Correct answers so far. */
  correct: number;
  /** Avatar image name. */
  image: string;
}

/** The pupil's avatar climbs past the status levels, one step for each correct answer, beside classmates or bots. */
@Component({
  selector: 'qlv-game-scores',
  template: '',
})
export class GameScoresComponent {
  readonly game = input.required<RunningGame>();
  /** Correct answers of the pupil. */
  readonly score = input(0);
  /** Avatar image name. */
  readonly avatar = input<string | null>();
  /** Everybody in a live game, the pupil among them. */
  readonly users$ = input<Observable<LivePlayer[]>>();
  readonly bots$ = input<Observable<ScoreColumnBot[]>>();
  /** Leaves room at the end for what the Festival shows there. */
  readonly festivalMode = input(false);
  /** Seconds. */
  readonly gameLength = input(60);
}
