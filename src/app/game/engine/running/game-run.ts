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

/** A tick may come a little late, in milliseconds. */
const longestTick = 1250;

/**
 * What all games share: stages, the road of an answer from the key to the totals, the one end. An answer is judged at
 * once; a wrong one then holds the game for a moment before it counts.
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
  /** A screen that comes later, as when the device is turned, has the time at once. */
  readonly countdown$ = this.stage$.pipe(
    switchMap((stage) => this.run(stage)),
    tap(() => this.ticked()),
    share({ connector: () => new ReplaySubject(1) }),
  );
  readonly over$ = new ReplaySubject<void>(1);
  readonly vorlslamResults$?: Subject<unknown>;
  /** The client adds sound; a game runs without. */
  music$: Observable<unknown> = NEVER;

  protected readonly settings: GameModeSettings;
  protected readonly world: GameWorld;
  protected readonly history: AnswerRecord[];
  protected readonly totals: GameTotals;
  protected question: Question;
  /** An answer was taken; it counts already, or holds the game first. */
  protected readonly taken$ = new Subject<void>();
  private previous?: Question;
  /** Milliseconds that had been played at the last tick of the clock, and when the question appeared. */
  private played = 0;
  private shownAt = 0;
  private tickedAt = 0;
  /** The wrong answer that holds the game. */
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

  /** Clock and effects of a stage; a new stage cancels what the one before still runs. */
  protected abstract run(stage: StageRecord): Observable<ClockValue>;

  /** Seconds into the game, or into the question where each has its own clock. */
  protected abstract timeAnswered(): number;

  /** Milliseconds for which a wrong answer holds the game. */
  protected abstract incorrectDelay(): number;

  /** Whether an answer is taken now, and whether it counts. */
  protected abstract takes(): 'counts' | 'idle' | 'no';

  /** Adds an answer to the totals and goes on to the next question. */
  protected abstract settle(record: AnswerRecord, counts: boolean): void;

  /** A wrong answer begins to hold the game. */
  protected holds(_record: AnswerRecord): void {
    // Most games just wait.
  }

  /** An answer counts once. */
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

  /** The answer time is measured from here. */
  protected stamp(): void {
    this.question.timestamp = this.world.now();
    this.shownAt = this.playedUntilNow();
  }

  protected nextStage(): void {
    gotoNextStage(this.stage$, this.stages);
  }

  /** Passes each value on, and moves to the next stage at 0. */
  protected untilZero(clock: Observable<ClockValue>): Observable<ClockValue> {
    const move = defer(() => {
      this.nextStage();
      return EMPTY;
    });
    return clock.pipe(switchMap((value) => (Number(value) <= 0 ? concat(of(value), move) : of(value))));
  }

  /** Counts an answer that still holds the game, so that none is lost at the end. */
  private release(): void {
    const held = this.held;
    if (!held) return;
    this.held = undefined;
    held.timer.unsubscribe();
    this.showCorrectAnswer$.next(false);
    this.settle(held.record, held.counts);
  }

  /** All answers are given. Only the first call counts. */
  protected save(): void {
    this.world.endGame(this.history, this.settings, { ...this.totals }, this.vorlslamResults$);
    this.over$.next();
  }

  /** The questions are over. The closing count comes after the saving: the pupil may leave in the middle of it. */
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
    // A question is judged once: keys also work while a wrong answer holds the game and after the last question.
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

  /** The clock ticks every second. Where it did not, the device slept and nobody played. */
  private playedUntilNow(): number {
    return this.played + Math.min(this.world.scheduler.now() - this.tickedAt, longestTick);
  }

  /** After a wrong answer by voice the game was held before the listening began anew. */
  private voicePause(): number {
    const spokenWrong = this.previous?.status === 'wrong' && this.previous.answerType === 'voice';
    return spokenWrong ? (this.settings.wrongAnswerDelay ?? this.world.defaultIncorrectAnswerDelayMs) : 0;
  }
}
