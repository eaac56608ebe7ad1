import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import type { Question } from '#app/game/engine/questions/question';
import type { ClockValue } from '#app/game/engine/running/running-game';
import { factText } from '#app/game/keypads/drawing/fact-text';
import { PanelBoxComponent } from '#app/game/keypads/drawing/panel-box.component';
import { PanelLogoComponent } from '#app/game/keypads/drawing/panel-logo.component';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';

/**
 * The answer panel of the games against one clock. A press on the clock or on a count hides it, another shows it again.
 */
@Component({
  selector: 'qlv-game-keypad-header',
  imports: [PanelBoxComponent, PanelLogoComponent, TranslatePipe],
  templateUrl: './game-keypad-header.component.html',
  styleUrls: ['./panel.scss', './game-keypad-header.component.scss'],
  hostDirectives: [PanelLookDirective],
})
export class GameKeypadHeaderComponent {
  protected readonly store = inject(AppStore);
  private readonly a11y = inject(A11yService);
  private readonly isIOSSafari = inject(MobileService).isIOSSafari();

  readonly question = input<Question | null>();
  readonly nextQuestion = input<Question | null>();
  readonly answer = input<string | null>();
  /** A wrong answer holds the game, and the panel shows the right one meanwhile. */
  readonly wrong = input(false);
  readonly time = input<ClockValue>();
  readonly correctCount = input(0);
  readonly wrongCount = input(0);

  /** Until the pupil has typed or said something for the first time, the panel tells what to do. */
  protected readonly started = linkedSignal<boolean, boolean>({
    source: () => this.answer() != null || this.correctCount() + this.wrongCount() > 0,
    computation: (answering, before) => answering || !!before?.value,
  });
  protected readonly fact = computed(() => factText(this.question()));
  protected readonly nextFact = computed(() => factText(this.nextQuestion()));

  /** The left edge of the counts. Themes with a tick and a cross beside the counts leave less room. */
  protected readonly countX = computed(() => {
    if (!this.store.a11yTheme) return 531.45;
    return this.store.settings.lexieFont ? 518.45 : 520.45;
  });

  /**
   * Safari on iOS draws the reading font too high, so texts stand so many units lower there, clock and counts less so.
   */
  protected readonly textShift = computed(() => (this.isIOSSafari && this.store.settings.lexieFont ? 4 : 0));
  protected readonly numberShift = computed(() => this.textShift() / (this.store.a11yTheme ? 2 : 1));

  protected toggleHideTimer(): void {
    this.a11y.hideClockToggle(!this.store.settings.hideClock);
  }

  protected toggleHideCorrectCount(): void {
    this.a11y.hideScoringToggle(!this.store.settings.hideScoring);
  }
}
