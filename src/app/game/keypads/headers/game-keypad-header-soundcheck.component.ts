import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import type { Question } from '#app/game/engine/questions/question';
import { soundcheckSetSize } from '#app/game/engine/questions/soundcheck-questions';
import type { ClockValue } from '#app/game/engine/running/running-game';
import { answeredFactText } from '#app/game/keypads/drawing/fact-text';
import { PanelBoxComponent } from '#app/game/keypads/drawing/panel-box.component';
import { PanelLogoComponent } from '#app/game/keypads/drawing/panel-logo.component';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { ProgressSlotsComponent } from '#app/game/keypads/drawing/progress-slots.component';
import { soundcheckSlots } from '#app/game/keypads/drawing/slots';
import { NumpadService } from '#app/game/keypads/numpads/numpad.service';

/**
 * The answer panel of the Soundcheck family: a fader that crosses its scale in the six seconds of a question, one slot
 * for each question, question and answer in one line, and a switch that turns the number pad round.
 */
@Component({
  selector: 'qlv-game-keypad-header-soundcheck',
  imports: [PanelBoxComponent, PanelLogoComponent, ProgressSlotsComponent, TranslatePipe],
  templateUrl: './game-keypad-header-soundcheck.component.html',
  styleUrls: ['./panel.scss', './game-keypad-header-soundcheck.component.scss'],
  hostDirectives: [PanelLookDirective],
})
export class GameKeypadHeaderSoundcheckComponent {
  protected readonly store = inject(AppStore);
  protected readonly numpad = inject(NumpadService);
  private readonly play2Store = inject(Play2Store);
  private readonly users = inject(UserService);

  readonly question = input<Question | null>();
  readonly answer = input<string | null>();
  /** A wrong answer holds the game at this moment. */
  readonly wrong = input(false);
  readonly time = input<ClockValue>();
  readonly statuses = input<readonly Question['status'][]>([]);
  readonly hideProgress = input(false);
  /** The game waits until the pupil asks for the next question. */
  readonly waiting = input(false);
  readonly showInvert = input(true);
  /** Whether 7, 8 and 9 are the top row of the number pad. */
  readonly inverted = input(false);

  protected readonly ticks = [0, 1, 2, 3, 4, 5, 6];
  protected readonly row = computed(() => soundcheckSlots(this.statuses().length || soundcheckSetSize));
  protected readonly running = computed(() => !!this.time() && this.time() !== '-');
  protected readonly viewBox = computed(() => `0 0 605.08 ${this.store.settings.hideScoring ? 180 : 237.29}`);

  /** Whether to show that the answer was wrong. A real check tells neither that nor the right answer. */
  protected readonly marksWrong = computed(
    () => this.wrong() && !this.store.mtcUserActive?.active && !this.play2Store.mtcModeSettings.mtcMode,
  );
  /** What the answer box shows. */
  protected readonly shows = computed<'waiting' | 'question' | 'solution' | 'loading' | 'nothing'>(() => {
    if (this.waiting()) return 'waiting';
    // The first question is shown before its clock starts; only later does a missing time mean the gap between two.
    const betweenQuestions = this.time() === '-' && this.statuses().some((status) => status !== 'pending');
    if (!betweenQuestions) return this.wrong() ? 'nothing' : 'question';
    return this.marksWrong() ? 'solution' : 'loading';
  });
  protected readonly fact = computed(() => answeredFactText(this.question(), this.answer()));
  protected readonly solved = computed(() => answeredFactText(this.question(), this.question()?.answer));

  protected toggleNumpadInvert(): void {
    // Whoever saves has told the user of a failure, and the pad stays as the pupil wants it.
    this.users.saveNumpadSetting(!this.inverted()).subscribe({ error: () => undefined });
  }
}
