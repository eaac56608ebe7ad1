import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { afterFrame } from '#app/core/display/frames';
import { UserService } from '#app/core/domain/users/user.service';
import { AppStore } from '#app/core/state/app.store';
import { follow, latest } from '#app/core/state/latest';
import { Play2Store } from '#app/core/storage/play2.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { AnswerDetails, ClockValue, RunningGame } from '#app/game/engine/running/running-game';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { GameKeypadHeaderJammingComponent } from '#app/game/keypads/headers/game-keypad-header-jamming.component';
import { GameKeypadHeaderSoundcheckComponent } from '#app/game/keypads/headers/game-keypad-header-soundcheck.component';
import { GameKeypadHeaderComponent } from '#app/game/keypads/headers/game-keypad-header.component';
import { GameNumpadMobileComponent } from '#app/game/keypads/numpads/game-numpad-mobile.component';
import { GameNumpadComponent } from '#app/game/keypads/numpads/game-numpad.component';
import { KeypadMode, keypadModeOf } from '#app/game/keypads/numpads/keypad-mode';
import type { AnswerEntry } from '#app/game/keypads/numpads/numpad';
import { NumpadService } from '#app/game/keypads/numpads/numpad.service';
import { DOUBLE_PRESS_MS, secondPress } from '#app/kit/presses/press-guard';
import { classicFrame, fitted, questionsFrame } from './frame-drawing';
import { GameBackgroundJammingComponent } from './game-background-jamming.component';
import { GameKeypadBackgroundComponent } from './game-keypad-background.component';
import { ToldOutcomeComponent } from './told-outcome.component';
import { SpokenAnswers } from './spoken-answers';
import { TypedAnswer } from './typed-answer';

/**
 * The answer unit: question, typed answer, clock and scores above the number pad. It takes everything that changes
 * during a game from the running game and the user's settings; a play screen gives it its size.
 */
@Component({
  selector: 'qlv-game-footpedal',
  imports: [
    GameBackgroundJammingComponent,
    GameKeypadBackgroundComponent,
    GameKeypadHeaderComponent,
    GameKeypadHeaderJammingComponent,
    GameKeypadHeaderSoundcheckComponent,
    GameNumpadComponent,
    GameNumpadMobileComponent,
    MatButton,
    ToldOutcomeComponent,
    TranslatePipe,
  ],
  templateUrl: './game-footpedal.component.html',
  styleUrl: './game-footpedal.component.scss',
  hostDirectives: [PanelLookDirective],
  // A press leaves the focus where it is, so that Enter sends the answer instead of pressing the same button again.
  host: {
    // With this role, screen readers pass digits on to the game, as long as it has the focus.
    role: 'application',
    tabindex: '-1',
    '[attr.aria-label]': 'label()',
    '(mousedown)': '$event.preventDefault()',
  },
})
export class GameFootpedalComponent {
  protected readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly numpad = inject(NumpadService);

  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  /** Whether questions can be read aloud here; not set until that is known. */
  readonly speechAvailable = input<boolean>();
  readonly showInvert = input(true);
  /** Pixels, as `NumpadService` works them out. */
  readonly height = input<number>();
  readonly width = input<number>();

  protected readonly label = translate('PLAY.game.answerUnit');
  protected readonly KeypadMode = KeypadMode;
  protected readonly mode = computed(() => keypadModeOf(this.gamemode().slug));
  protected readonly frame = computed(() => {
    const shown = { narrow: this.numpad.narrow(), numpad: this.numpad.shouldShowNumpad };
    return this.mode() === KeypadMode.Classic
      ? classicFrame(shown)
      : questionsFrame({ ...shown, score: !this.store.settings.hideScoring });
  });
  /** The size in pixels at which the frame fits into the height and width given; null until these are known. */
  protected readonly box = computed(() => {
    const [height, width] = [this.height(), this.width()];
    return height && width ? fitted(this.frame(), { height, width }) : null;
  });

  private readonly typed = inject(TypedAnswer);
  /** The answer so far, typed or heard. */
  protected readonly answer = this.typed.answer;
  protected readonly question = signal<Question | null>(null);
  protected readonly nextQuestion = latest(() => this.game().nextQuestion$);
  protected readonly time = latest(() => this.game().countdown$);
  /** The results come a frame late, so that the next question is drawn before scores and lights. */
  protected readonly results = latest(() => this.game().results$.pipe(afterFrame()));
  protected readonly wrong = latest(() => this.game().showCorrectAnswer$);
  protected readonly submitted = latest(() => this.game().submittedAnswer$);
  protected readonly entry: AnswerEntry = {
    answer: this.answer,
    time: this.time,
    held: this.wrong,
    idle: computed(() => this.waiting()),
    submit: () => {
      // Between two questions of a check nothing is asked yet: what is typed stays for the next one.
      if (this.mode() !== KeypadMode.Soundcheck || this.time() !== '-') this.submitAnswer();
    },
  };
  private readonly questions = latest(() => this.game().questions$);
  protected readonly statuses = computed(() => {
    // The engine marks the questions in place when it judges an answer, so these two signals tell of a change.
    this.results();
    this.wrong();
    return this.questions()?.map(({ status }) => status) ?? [];
  });

  /**
   * Whether 7, 8 and 9 are the top row. A check begins with 1, 2 and 3 there; the pupil may still turn the pad round.
   */
  protected readonly inverted = linkedSignal(() => {
    const soundcheck = this.mode() === KeypadMode.Soundcheck;
    return untracked(
      () => !!this.store.settings.invertedNumpad && !(soundcheck && this.play2Store.mtcModeSettings.mtcMode),
    );
  });
  /** True while the game waits for the pupil to ask for the next question. */
  protected readonly waiting = linkedSignal<ClockValue | undefined, boolean>({
    source: this.time,
    computation: (time, previous) =>
      !!this.gamemode().manualNextQuestion && typeof time !== 'number' && (previous?.value ?? true),
  });
  /** Whether the pupil may ask for the next question now: a wrong answer is shown to its end. */
  protected readonly mayAdvance = computed(() => this.waiting() && !this.wrong());
  protected readonly firstQuestion = computed(() => this.submitted() == null);
  /** Whether the question can be seen. Between two questions of a check, the next one is known already and not shown. */
  protected readonly isAsked = computed(() => !this.waiting() && (this.time() !== '-' || this.firstQuestion()));
  /** When the last answer was sent, and when time last ran out, on the clock of `performance.now()`. */
  private answeredAt = -Infinity;
  private ranOutAt = -Infinity;
  private readonly nextButton = viewChild('next', { read: ElementRef<HTMLElement> });

  private readonly spoken = new SpokenAnswers({
    question: this.question,
    answer: this.answer,
    speechAvailable: this.speechAvailable,
    waiting: this.waiting,
    takesVoice: () => !!this.gamemode().voiceInput && !this.store.offline,
    submit: (details) => this.submit(details),
  });

  constructor() {
    inject(AudioService).unlockAudio();
    follow(
      () => this.game().currentQuestion$,
      (question) => {
        this.question.set(question);
        // The box is emptied now and not with the next drawing: the first digit of the next answer may come before
        // that.
        this.typed.startOn(question);
        this.spoken.questionArrived(!!this.gamemode().questionDelay);
      },
    );
    // When the time for a question runs out, what stands in the answer box is the answer.
    follow(
      () => this.game().questionEmpty$,
      () => {
        this.ranOutAt = performance.now();
        this.submitAnswer();
      },
    );
    // The button for the next question gets the focus, so that Enter presses it.
    afterRenderEffect(() => {
      if (this.mayAdvance()) this.nextButton()?.nativeElement.focus();
    });
    afterNextRender(() => {
      if (!document.querySelector('mat-dialog-container') && !this.waiting()) this.takeFocus();
    });
    inject(UserService)
      .numpadInverted$.pipe(takeUntilDestroyed())
      .subscribe((inverted) => this.inverted.set(inverted));
  }

  /** Call it after the question reader was switched. */
  handleQuestionReaderToggle(on: boolean): void {
    this.spoken.readerToggled(on);
  }

  /** Call it after voice input was switched. */
  handleVoiceInputToggle(on: boolean): void {
    this.spoken.voiceInputToggled(on);
  }

  /** Sends what is typed, or -1 when that is nothing. */
  private submitAnswer(): void {
    const answer = this.answer();
    this.submit({ type: 'keypress', answer: answer ? Number(answer) : -1, questionDelayMs: 0 });
  }

  /** The pupil asks for the next question. */
  protected advance({ detail }: MouseEvent): void {
    const isJustAfter = (at: number) => performance.now() - at < DOUBLE_PRESS_MS;
    // Whoever presses Enter twice, or just as the time runs out, has answered and asks for nothing. Clicks of the
    // keyboard have no count.
    if ((secondPress() && isJustAfter(this.answeredAt)) || (!detail && isJustAfter(this.ranOutAt))) return;
    this.waiting.set(false);
    this.game().advanceQuestion$?.next(true);
    this.game().advanceQuestion$?.next(false);
    this.spoken.advanced();
    this.takeFocus();
  }

  private takeFocus(): void {
    this.host.focus({ preventScroll: true });
  }

  /** The engine notes how the answer was given before it judges it. */
  private submit(details: AnswerDetails): void {
    const game = this.game();
    this.answeredAt = performance.now();
    this.waiting.set(!!this.gamemode().manualNextQuestion);
    this.spoken.answering(details);
    game.answerDetails$.next(details);
    game.submittedAnswer$.next(details.answer);
    this.answer.set(null);
  }
}
