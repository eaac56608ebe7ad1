import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { GameService } from '#app/game/engine/game.service';
import type { AnswerRecord, StageName } from '#app/game/engine/running/running-game';
import { factText } from '#app/game/keypads/drawing/fact-text';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Explains to a pupil who typed at random why the game has ended, and what it costs. */
@Component({
  selector: 'qlv-game-wreckless',
  imports: [DvIconComponent, TranslatePipe],
  templateUrl: './game-wreckless.component.html',
  styleUrl: './game-wreckless.component.scss',
})
export class GameWrecklessComponent {
  protected readonly store = inject(AppStore);
  private readonly gameService = inject(GameService);

  /** The stage of the game; the panel shows only while it is "reckless". */
  readonly gameSection = input<StageName>();
  readonly answers = input<readonly AnswerRecord[]>([]);
  /** "solo" or "multi". Only a game that is played alone can be played again from here. */
  readonly players = input<string>();

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly play = output();

  protected readonly factText = factText;

  gameHome(): void {
    this.gameService.gameHome();
  }

  playAgain(): void {
    this.play.emit();
  }

  protected seconds({ answerDelay }: AnswerRecord): string {
    return `${(answerDelay / 1000).toFixed(2)}s`;
  }
}
