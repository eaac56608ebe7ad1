import type { BehaviorSubject, Observable, ReplaySubject, Subject } from 'rxjs';
import type { Question } from '#app/game/engine/questions/question';

export type StageName = 'countdown' | 'game' | 'preEnd' | 'end' | 'pause' | 'reckless' | 'cheat';

export interface StageRecord {
  stage: StageName;
  /**
   * Whole seconds. Only that of "preEnd" counts: the game's own length comes from its settings, and screens count down
   * before it. It may be missing where a screen moves the game to a stage.
   */
  length?: number;
}

/**
 * The stages of a game. The first four follow each other, the others are reached only by their names, and "pause" not
 * at all so far.
 */
export const gameStages = (): StageRecord[] => [
  { stage: 'countdown', length: 5 },
  { stage: 'game', length: 60 },
  { stage: 'preEnd', length: 5 },
  { stage: 'end' },
  { stage: 'pause' },
  { stage: 'reckless' },
  { stage: 'cheat' },
];

/** How an answer was given. The answer unit sends this just before the answer. */
export interface AnswerDetails {
  type: 'keypress' | 'voice';
  /** The number, or -1 when nothing was typed. */
  answer: number;
  /** Milliseconds that passed before the question could be answered; always 0 so far. */
  questionDelayMs: number;
}

/** One judged answer. */
export interface AnswerRecord {
  correct: boolean;
  /** Milliseconds from the question's appearance to the answer. */
  answerDelay: number;
  /** Seconds into the game; in the Soundcheck family, seconds into the question's own clock; in Jamming always 0. */
  timeAnswered: number;
  /** The answer as given; -1 when nothing was typed. */
  val: number;
  question: Question;
}

export interface GameTotals {
  correct: number;
  wrong: number;
  coins: number;
}

export interface UserResults extends GameTotals {
  /** Seconds that were left on the clock when the answer was given. */
  timeRemaining: number | '-';
  /** Seconds for each correct answer, or "-" while there is none. */
  speed?: number | '-' | null;
  /** True for the first value only, which belongs to no answer and holds the counts at the start. */
  skip?: true;
  /** The wrong answers of the last 11 seconds. */
  recklessAnswers?: AnswerRecord[];
  name?: string;
  image?: string;
  id?: number;
  questionCount?: number;
  /** Always false, and read by nothing. */
  complete?: boolean;
  history?: AnswerRecord[];
}

/** Seconds left on the clock, or "-" in the gap between two questions. */
export type ClockValue = number | '-';

/**
 * A game, as the screens drive and watch it. A screen keeps `countdown$` and `music$` subscribed, since these run the
 * clocks and the sound. Fields that only some modes have are optional.
 */
export interface RunningGame {
  readonly stages: StageRecord[];
  /** The current stage, which both the engine and the screens change. */
  readonly stage$: BehaviorSubject<StageRecord>;
  /** Takes each answer that is sent; -1 stands for one without a number. */
  readonly submittedAnswer$: BehaviorSubject<number | null>;
  readonly answerDetails$: BehaviorSubject<AnswerDetails | null>;
  /** Notes on the question how it is being answered, while somebody is subscribed. */
  readonly updateAnswerDetails$: Observable<AnswerDetails>;
  /** While it holds true, the clock stands still. No screen sets it yet. */
  readonly pauseTimer$: BehaviorSubject<boolean>;
  /** True while a wrong answer holds the game. */
  readonly showCorrectAnswer$: ReplaySubject<boolean>;
  readonly currentQuestion$: Observable<Question>;
  readonly countdown$: Observable<ClockValue>;
  /** Emits after each answer. The first value comes before any answer, with `skip` and the counts at the start. */
  readonly results$: Observable<UserResults>;
  readonly music$: Observable<unknown>;
  /** Emits when the questions are over and the game is saved. Whoever leaves from then on abandons no game. */
  readonly over$: Observable<void>;

  /** The question after the current one; only in games against one clock. */
  readonly nextQuestion$?: Observable<Question>;
  /** Only in a Vorl Slam: the challenges as the service has saved them, or an empty list when that isn't known. */
  readonly vorlslamResults$?: Subject<unknown>;

  /** The list of questions, again after each change; only in games that end with their last question. */
  readonly questions$?: BehaviorSubject<Question[]>;
  /** Emits when the time for a question runs out; only where each question has a clock of its own. */
  readonly questionEmpty$?: Subject<void>;
  /** True starts the next question; only in the Soundcheck family, where the pupil may ask for each question. */
  readonly advanceQuestion$?: BehaviorSubject<boolean>;
  /** Counts up after each answer and at each new question, but not in games against one clock. No screen uses it. */
  readonly refresh$?: BehaviorSubject<number>;
}
