import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { afterFrame } from '#app/core/display/frames';
import { isSoundcheckFamily } from '#app/core/config/game-mode-names';
import { AppStore } from '#app/core/state/app.store';
import { latest } from '#app/core/state/latest';
import { Play2Store } from '#app/core/storage/play2.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { RunningGame } from '#app/game/engine/running/running-game';
import { answeredFactText, factText } from '#app/game/keypads/drawing/fact-text';

/**
 * Tells screen readers what the panel draws: whether the answer was right, the right one after a mistake, and the next
 * question. It comes a frame late, so that the next question is drawn before.
 */
@Component({
  selector: 'qlv-told-outcome',
  imports: [TranslatePipe],
  template: `
    @if (solution(); as solution) {
      {{ 'PLAY.game.toldWrong' | translate: { solution } }}
    } @else {
      @if (wasRight() && !(pauses() && isAsked())) {
        {{ 'PLAY.game.toldRight' | translate }}
      }
      @if (isAsked()) {
        {{ fact() }}
      }
    }
  `,
  host: { class: 'sr-only', 'aria-live': 'assertive', 'aria-atomic': 'true' },
})
export class ToldOutcomeComponent {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);

  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  /** Whether the question can be seen. Nobody hears it earlier than others see it. */
  readonly isAsked = input.required<boolean>();

  private readonly question = latest(() => this.game().currentQuestion$.pipe(afterFrame()));
  private readonly held = latest(() => this.game().showCorrectAnswer$.pipe(afterFrame()));
  private readonly asked = linkedSignal<Question | undefined, { now?: Question; before?: Question }>({
    source: this.question,
    computation: (now, previous) => ({ now, before: previous?.source }),
  });
  /** A real check tells neither whether an answer was right nor the right one. */
  private readonly isCheck = computed(
    () =>
      isSoundcheckFamily(this.gamemode().slug) &&
      (!!this.store.mtcUserActive?.active || this.play2Store.mtcModeSettings.mtcMode),
  );
  /** Whether the next question comes a while after an answer, which is then told by itself. */
  protected readonly pauses = computed(() => !!this.gamemode().questionDelay);

  /** After a wrong answer, which holds the game: the question with the right one. */
  protected readonly solution = computed(() => {
    const question = this.asked().now;
    return this.held() && !this.isCheck() ? answeredFactText(question, question?.answer) : '';
  });
  protected readonly wasRight = computed(
    () => this.asked().before?.status === 'correct' && !this.isCheck() && !this.store.settings.hideScoring,
  );
  /** Where the question is read aloud already, it isn't told twice. */
  protected readonly fact = computed(() =>
    this.store.settings.enableQuestionReader ? '' : factText(this.asked().now),
  );
}
