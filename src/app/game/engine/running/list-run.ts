import { BehaviorSubject, Subject } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import { GameRun } from '#app/game/engine/running/game-run';
import type { GameWorld } from '#app/game/engine/running/game-world';
import type { AnswerRecord, ClockValue } from '#app/game/engine/running/running-game';
import { longestAnswerDelay } from '#app/game/stats/facts/question-cache';

/** Milliseconds from an answer until `refresh$` tells of it. By then the next question or stage is there. */
const refreshDelay = 10;

/** A game that ends with its last question and not with a clock: Jamming and the Soundcheck family. */
export abstract class ListRun extends GameRun {
  readonly questions$: BehaviorSubject<Question[]>;
  readonly questionEmpty$ = new Subject<void>();
  readonly refresh$ = new BehaviorSubject(0);

  /** The place in the list of the question that follows the one on the screen. */
  protected next = 1;

  protected constructor(settings: GameModeSettings, world: GameWorld, questions: Question[]) {
    const totals = { correct: settings.correct || 0, wrong: settings.wrong || 0, coins: 0 };
    super(settings, world, questions[0], {
      history: [],
      totals,
      results: { ...totals, timeRemaining: settings.length, skip: true },
    });
    this.questions$ = new BehaviorSubject(questions);
  }

  protected abstract clockValue(): ClockValue;

  protected override count(record: AnswerRecord): void {
    record.answerDelay = Math.min(record.answerDelay, longestAnswerDelay);
    super.count(record);
  }

  /**
   * After the last question a wrong answer counts and the game is saved at once, while the right answer is still shown.
   */
  protected override holds(record: AnswerRecord): void {
    if (this.next < this.questions$.value.length) return;
    this.count(record);
    this.save();
  }

  protected settle(record: AnswerRecord): void {
    this.count(record);
    this.results$.next({
      ...this.totals,
      questionCount: this.next,
      timeRemaining: this.clockValue(),
      complete: false,
      history: this.history,
    });
    this.world.scheduler.schedule(() => this.refresh(), refreshDelay);
    this.advance();
  }

  protected refresh(): void {
    this.refresh$.next(this.refresh$.value + 1);
  }

  private advance(): void {
    const question = this.questions$.value[this.next];
    if (!question) {
      if (this.stage$.value.stage === 'game') this.nextStage();
      return;
    }
    this.next++;
    this.show(question);
    this.refresh();
    this.questions$.next(this.questions$.value);
  }
}
