import { Component, input, output } from '@angular/core';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame } from '#app/game/engine/running/running-game';

/**
 * The answer unit: question, typed answer, clock and scores above the number pad. It takes everything that changes
 * during a game from the running game and the user's settings; a play screen gives it its size.
 */
@Component({
  selector: 'qlv-game-footpedal',
  template: '',
})
export class GameFootpedalComponent {
  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  /** Whether questions can be read aloud here; not set until that is known. */
  readonly speechAvailable = input<boolean>();
  readonly showInvert = input(true);
  /** Pixels, from `NumpadService`. */
  readonly height = input<number>();
  readonly width = input<number>();

  /** The pupil asks for the next question by hand, and the unit waits for that. */
  readonly waitingForManualAdvanceChange = output<boolean>();

  /** Call it after the question reader was switched. */
  handleQuestionReaderToggle(_on: boolean): void {
    throw new Error('not built yet');
  }

  /** Call it after voice input was switched. */
  handleVoiceInputToggle(_on: boolean): void {
    throw new Error('not built yet');
  }
}
