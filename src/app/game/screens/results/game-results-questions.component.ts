import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserResults } from '#app/game/engine/running/running-game';
import { factText } from '#app/game/keypads/drawing/fact-text';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The answered questions of a game, for the details that a mode shows behind "See more". */
@Component({
  selector: 'qlv-game-results-questions',
  imports: [DvIconComponent, LoadingComponent, TranslatePipe],
  templateUrl: './game-results-questions.component.html',
  styleUrl: './game-results-questions.component.scss',
})
export class GameResultsQuestionsComponent {
  readonly userResults = input<UserResults | null>();

  protected readonly factText = factText;
}
