import { Component, computed, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { Question } from '#app/game/engine/questions/question';
import { answeredFactText } from '#app/game/keypads/drawing/fact-text';
import { PanelBoxComponent } from '#app/game/keypads/drawing/panel-box.component';
import { PanelLogoComponent } from '#app/game/keypads/drawing/panel-logo.component';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { ProgressSlotsComponent } from '#app/game/keypads/drawing/progress-slots.component';
import { jammingSlots } from '#app/game/keypads/drawing/slots';

/** The answer panel of Jamming: coins won, one slot for each question, question and answer in one line. */
@Component({
  selector: 'qlv-game-keypad-header-jamming',
  imports: [PanelBoxComponent, PanelLogoComponent, ProgressSlotsComponent],
  templateUrl: './game-keypad-header-jamming.component.html',
  styleUrls: ['./panel.scss', './game-keypad-header-jamming.component.scss'],
  hostDirectives: [PanelLookDirective],
})
export class GameKeypadHeaderJammingComponent {
  protected readonly store = inject(AppStore);

  readonly question = input<Question | null>();
  readonly answer = input<string | null>();
  /** A wrong answer holds the game, and the panel shows the right one meanwhile. */
  readonly wrong = input(false);
  readonly statuses = input<readonly Question['status'][]>([]);
  /** Undefined before the first answer. */
  readonly coins = input<number>();

  protected readonly row = computed(() => jammingSlots(this.statuses().length));
  protected readonly solved = computed(() => answeredFactText(this.question(), this.question()?.answer));
  protected readonly fact = computed(() =>
    this.wrong() ? this.solved() : answeredFactText(this.question(), this.answer()),
  );
}
