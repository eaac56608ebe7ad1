import { Component, input, output } from '@angular/core';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame, StageRecord } from '#app/game/engine/running/running-game';
import type { DisplayConfig, StyleConfig } from './game-holder-config';

/**
 * Hosts one running game from its countdown to its results. The mode's page builds the game, keeps `music$` subscribed
 * and passes the latest value of `stage$`; the holder runs the clock. Slots: `game-right-content` beside the game,
 * `results-info` behind "See more", `results` under the results panel, `end-content` after it.
 */
@Component({
  selector: 'qlv-game-holder',
  template: `
    <ng-content select="[game-right-content]" />
    <ng-content select="[results]" />
    <ng-content select="[results-info]" />
    <ng-content select="[end-content]" />
  `,
})
export class GameHolderComponent {
  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  readonly stage = input.required<StageRecord | null | undefined>();
  /** Shows that the page still prepares the game. */
  readonly loading = input(false);
  /** Translation key of the title of "See more". */
  readonly resultsText = input<string>();
  readonly isMtcGame = input(false);
  readonly gigMode = input(false);
  /** Played without an account: may always be played again. */
  readonly liteGame = input(false);
  /** Laid over the defaults. */
  readonly displayConfig = input<Partial<DisplayConfig>>({});
  readonly styleConfig = input<Partial<StyleConfig>>({});

  /** The page must build a new game of the same mode and start it. */
  readonly resetter = output();
  readonly resultsStageReached = output();
}
