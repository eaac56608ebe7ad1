import {
  BehaviorSubject,
  concat,
  defer,
  EMPTY,
  filter,
  NEVER,
  type Observable,
  of,
  ReplaySubject,
  share,
  Subject,
  type Subscription,
  switchMap,
  tap,
} from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import { processAnswer } from '#app/game/engine/running/answer-rules';
import type { GameWorld } from '#app/game/engine/running/game-world';
import {
  type AnswerDetails,
  type AnswerRecord,
  type ClockValue,
  gameStages,
  type GameTotals,
  type RunningGame,
  type StageRecord,
  type UserResults,
} from '#app/game/engine/running/running-game';
import { gotoNextStage } from '#app/game/engine/running/stages';

/** A clock that ticks every second may be late by a quarter. Milliseconds. */
const longestTick = 1250;

/**
 * What all games share: their stages, the way of an answer from the key into the totals, and the end. An answer is
 * judged at once; a wrong one then holds the game for a moment before it counts.
 */
export abstract class GameRun implements RunningGame {
  readonly stages = gameStages();
  readonly stage$ = new BehaviorSubject<StageRecord>(this.stages[0]);
  readonly submittedAnswer$ = new BehaviorSubject<number | null>(null);
  readonly answerDetails$ = new BehaviorSubject<AnswerDetails | null>(null);
  readonly pauseTimer$ = new BehaviorSubject(false);
  readonly showCorrectAnswer$ = new ReplaySubject<boolean>();
  readonly updateAnswerDetails$ = this.answerDetails$.pipe(
    filter((details) => details !== null),
    tap(({ questionDelayMs, type }) => {
      this.question.downtime = questionDelayMs;
      this.question.answerType = type;
    }),
    share(),
  );
  readonly results$: BehaviorSubject<UserResults>;
  readonly currentQuestion$: BehaviorSubject<Question>;
  /**
   * Replayed, so that a screen that is built in the middle of the game, as after turning a phone, has the time at once.
   */
  readonly countdown$ = this.stage$.pipe(
    switchMap((stage) => this.run(stage)),
    tap(() => this.ticked()),
    share({ connector: () => new ReplaySubject(1) }),
  );
  readonly over$ = new ReplaySubject<void>(1);
  readonly vorlslamResults$?: Subject<unknown>;
  /** Music and sounds, which the client adds. A game also runs without them. */
  music$: Observable<unknown> = NEVER;

  protected readonly settings: GameModeSettings;
  protected readonly world: GameWorld;
  protected readonly history: AnswerRecord[];
  protected readonly totals: GameTotals;
  protected question: Question;
  /** Emits when an answer is taken, which may be a moment before it counts. */
  protected readonly taken$ = new Subject<void>();
  private previous?: Question;
  /** Milliseconds that had been played at the last tick of the clock. */
  private played = 0;
  /** Milliseconds that had been played when the question appeared. */
  private shownAt = 0;
  private tickedAt = 0;
  /** The wrong answer that holds the game at this moment. */
  private held?: { record: AnswerRecord; counts: boolean; timer: Subscription };

  protected constructor(
    settings: GameModeSettings,
    world: GameWorld,
    first: Question,
    start: { history: AnswerRecord[]; totals: GameTotals; results: UserResults },
  ) {
    this.settings = settings;
    this.world = world;
    this.history = start.history;
    this.totals = start.totals;
    this.question = first;
    this.stamp();
    this.results$ = new BehaviorSubject(start.results);
    this.currentQuestion$ = new BehaviorSubject(first);
    this.submittedAnswer$.subscribe((val) => {
      if (val !== null) this.answer(val);
    });
  }

  /** Runs the clock and the effects of a stage. The next stage cancels what is still running. */
  protected abstract run(stage: StageRecord): Observable<ClockValue>;

  /** Seconds into the game; where each question has a clock of its own, seconds into the question. */
  protected abstract timeAnswered(): number;

  /** Milliseconds for which a wrong answer holds the game. */
  protected abstract incorrectDelay(): number;

  /** Whether an answer counts at this moment, is judged without counting ("idle"), or isn't taken at all. */
  protected abstract takes(): 'counts' | 'idle' | 'no';

  /** Adds an answer to the totals and brings the next question. */
  protected abstract settle(record: AnswerRecord, counts: boolean): void;

  /** Called when a wrong answer begins to hold the game. */
  protected holds(_record: AnswerRecord): void {
    // Most games have nothing to do but wait.
  }

  /** Adds an answer to the history and the totals; a second call with the same answer does nothing. */
  protected count(record: AnswerRecord): void {
    if (this.history.at(-1) === record) return;
    this.history.push(record);
    if (record.correct) {
      this.totals.correct++;
      this.totals.coins = this.settings.coins * this.totals.correct;
      this.world.playSoundAnswer();
    } else {
      this.totals.wrong++;
    }
  }

  protected show(question: Question): void {
    this.previous = this.question;
    this.question = question;
    question.status = 'pending';
    this.stamp();
    this.currentQuestion$.next(question);
  }

  /** Marks the moment from which the answer to the current question is timed. */
  protected stamp(): void {
    this.question.timestamp = this.world.now();
    this.shownAt = this.playedUntilNow();
  }

  protected nextStage(): void {
    gotoNextStage(this.stage$, this.stages);
  }

  /** Passes the clock's values on, and moves to the next stage when it reaches 0. */
  protected untilZero(clock: Observable<ClockValue>): Observable<ClockValue> {
    const move = defer(() => {
      this.nextStage();
      return EMPTY;
    });
    return clock.pipe(switchMap((value) => (Number(value) <= 0 ? concat(of(value), move) : of(value))));
  }

  /** Counts an answer that still holds the game, so that it isn't lost when the game ends. */
  private release(): void {
    const held = this.held;
    if (!held) return;
    this.held = undefined;
    held.timer.unsubscribe();
    this.showCorrectAnswer$.next(false);
    this.settle(held.record, held.counts);
  }

  /** Saves the game. Only the first call saves anything. */
  protected save(): void {
    this.world.endGame(this.history, this.settings, { ...this.totals }, this.vorlslamResults$);
    this.over$.next();
  }

  /** Ends the questions and saves the game, before the closing count, since the pupil may leave during that. */
  protected finish(): void {
    this.release();
    this.save();
  }

  protected end(): void {
    this.finish();
    this.world.resultsAppear(this.history);
  }

  private answer(val: number): void {
    const taken = this.takes();
    // Keys also work after the last question and while a wrong answer is shown, but a question is judged only once.
    if (taken === 'no' || this.question.status !== 'pending') return;
    const took = this.playedUntilNow() - this.shownAt + this.voicePause();
    const record = processAnswer(this.question, val, this.timeAnswered(), took);
    const counts = taken === 'counts';
    this.world.vibrate(record.correct ? 50 : 300);
    if (!record.correct) this.world.playSoundWrongAnswerV2();
    const delay = record.correct ? 0 : this.incorrectDelay();
    if (delay) {
      this.showCorrectAnswer$.next(true);
      this.held = { record, counts, timer: this.world.scheduler.schedule(() => this.release(), delay) };
      this.holds(record);
    } else {
      this.settle(record, counts);
    }
    this.taken$.next();
  }

  private ticked(): void {
    this.played = this.playedUntilNow();
    this.tickedAt = this.world.scheduler.now();
  }

  /** Milliseconds played so far. Where the clock hasn't ticked for longer than it should, the device slept. */
  private playedUntilNow(): number {
    return this.played + Math.min(this.world.scheduler.now() - this.tickedAt, longestTick);
  }

  /** Milliseconds to add to the answer time: after a wrong answer by voice, the pause belongs to the next question. */
  private voicePause(): number {
    const spokenWrong = this.previous?.status === 'wrong' && this.previous.answerType === 'voice';
    return spokenWrong ? (this.settings.wrongAnswerDelay ?? this.world.defaultIncorrectAnswerDelayMs) : 0;
  }
}
