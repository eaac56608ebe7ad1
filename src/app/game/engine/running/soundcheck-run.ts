import { BehaviorSubject, defer, EMPTY, map, NEVER, type Observable, startWith, switchMap, tap } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { soundcheckSetSize } from '#app/game/engine/questions/soundcheck-questions';
import {
  closingSeconds,
  countdownTimer,
  delayInbetweenQuestions,
  questionCountdown,
} from '#app/game/engine/running/game-clock';
import type { GameWorld } from '#app/game/engine/running/game-world';
import { ListRun } from '#app/game/engine/running/list-run';
import type { AnswerRecord, ClockValue, StageRecord } from '#app/game/engine/running/running-game';

const warmupCount = 3;
/** Milliseconds from the beginning of the game until the voice features start. */
const voiceDelay = 200;

/** A check of 25 facts, each with its own short clock. The multiplication check and its warm-up are such games too. */
export class SoundcheckRun extends ListRun {
  readonly advanceQuestion$ = new BehaviorSubject(false);
  /** Seconds left on the current question's clock, or "-" between two questions. */
  private clock: ClockValue;

  constructor(settings: GameModeSettings, world: GameWorld) {
    const warmup = settings.isMtcGame && settings.mtcGameType === 1;
    super(settings, world, world.soundcheckQuestions(warmup ? warmupCount : soundcheckSetSize));
    this.clock = settings.length;
  }

  protected run(stage: StageRecord): Observable<ClockValue> {
    return this.untilZero(this.stageClock(stage)).pipe(tap((value) => this.note(value)));
  }

  protected timeAnswered(): number {
    return this.settings.length - Number(this.clock);
  }

  /** Milliseconds. Pupils are shown the right answer for a moment, everybody else goes on at once. */
  protected incorrectDelay(): number {
    return this.world.player().isStudent
      ? (this.settings.wrongAnswerDelay ?? this.world.defaultIncorrectAnswerDelayMs)
      : 0;
  }

  /** No answer is taken between two questions, when the next one isn't shown yet. */
  protected takes(): 'counts' | 'no' {
    return this.stage$.value.stage === 'game' && this.clock !== '-' ? 'counts' : 'no';
  }

  /** A warm-up ends only after the pupil has seen the last answer, since its end brings the guide. */
  protected override holds(record: AnswerRecord): void {
    if (this.settings.mtcGameType !== 1) super.holds(record);
  }

  protected clockValue(): ClockValue {
    return this.clock;
  }

  private stageClock({ stage }: StageRecord): Observable<ClockValue> {
    const { settings, world } = this;
    switch (stage) {
      case 'countdown': {
        // Where the pupil asks for each question nothing is counted down, unless there is a clip to show.
        const animated = settings.slug === 'mtcPractice' && world.player().animatedCountdown;
        return settings.manualNextQuestion && !animated ? countdownTimer(0, world.scheduler) : NEVER;
      }
      case 'game':
        world.playStarts(voiceDelay);
        return this.taken$.pipe(
          map(() => false),
          startWith(!this.history.length),
          switchMap((first) => this.questionClock(first)),
        );
      case 'preEnd':
        world.playEnds();
        this.finish();
        this.refresh();
        world.stopMusic();
        return countdownTimer(settings.isMtcGame ? 0 : closingSeconds, world.scheduler);
      case 'end':
        return defer(() => {
          this.end();
          settings.changeDetectorRef?.markForCheck();
          return EMPTY;
        });
      default:
        return NEVER;
    }
  }

  private questionClock(first: boolean): Observable<ClockValue> {
    const { settings, world } = this;
    const gap = settings.questionDelay ?? 0;
    const options = {
      scheduler: world.scheduler,
      seconds: settings.length,
      gap,
      questionCount: soundcheckSetSize,
      questionEmpty$: this.questionEmpty$,
      pause$: this.pauseTimer$,
      advance$: settings.manualNextQuestion ? this.advanceQuestion$ : undefined,
      closing: true,
    };
    return gap || settings.manualNextQuestion
      ? delayInbetweenQuestions(this.next, options, first ? 0 : gap)
      : questionCountdown(this.next, options);
  }

  private note(value: ClockValue): void {
    // The question appears when its clock starts, so the answer is timed from here.
    if (this.clock === '-' && value !== '-') this.stamp();
    this.clock = value;
  }
}
