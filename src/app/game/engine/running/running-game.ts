import type { BehaviorSubject, Observable, ReplaySubject, Subject } from 'rxjs';
import type { Question } from '#app/game/engine/questions/question';

export type StageName = 'countdown' | 'game' | 'preEnd' | 'end' | 'pause' | 'reckless' | 'cheat';

export interface StageRecord {
  stage: StageName;
  /** Whole seconds; a screen may write a stage by its name alone. */
  length?: number;
}

/** The stages of a game, in the order in which they follow each other. */
export const gameStages = (): StageRecord[] => [
  { stage: 'countdown', length: 5 },
  { stage: 'game', length: 60 },
  { stage: 'preEnd', length: 5 },
  { stage: 'end' },
  { stage: 'pause' },
  { stage: 'reckless' },
  { stage: 'cheat' },
];

/** How an answer was given; the answer unit sends it just before the answer. */
export interface AnswerDetails {
  type: 'keypress' | 'voice';
  answer: number;
  questionDelayMs: number;
}

/** One judged answer. */
export interface AnswerRecord {
  correct: boolean;
  /** Milliseconds from the question's appearance to the answer. */
  answerDelay: number;
  /** Seconds into the game, in the Soundcheck family into the question's own clock; always 0 in Jamming. */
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
  /** Seconds left on the clock at the answer. */
  timeRemaining: number | '-';
  /** Seconds for each correct answer, or "-" while there is none. */
  speed?: number | '-' | null;
  /** Set on the first value, which holds the starting counts and answers no question. */
  skip?: true;
  /** The wrong answers of the last 11 seconds. */
  recklessAnswers?: AnswerRecord[];
  name?: string;
  image?: string;
  id?: number;
  questionCount?: number;
  complete?: boolean;
  history?: AnswerRecord[];
}

/** Seconds left, or "-" in the gap between two questions. */
export type ClockValue = number | '-';

/**
 * One game as the screens drive and watch it. A screen keeps `countdown$` and `music$` subscribed: they run the clocks
 * and the sound. The fields that only some modes have are optional.
 */
export interface RunningGame {
  readonly stages: StageRecord[];
  /** The current stage; the engine and the screens write it. */
  readonly stage$: BehaviorSubject<StageRecord>;
  /** Takes each submitted answer, -1 when nothing was typed. */
  readonly submittedAnswer$: BehaviorSubject<number | null>;
  readonly answerDetails$: BehaviorSubject<AnswerDetails | null>;
  /** While subscribed, notes on the question how it is being answered. */
  readonly updateAnswerDetails$: Observable<AnswerDetails>;
  /** The clock stands still while it holds true. */
  readonly pauseTimer$: BehaviorSubject<boolean>;
  /** True while a wrong answer holds the game. */
  readonly showCorrectAnswer$: ReplaySubject<boolean>;
  readonly currentQuestion$: Observable<Question>;
  readonly countdown$: Observable<ClockValue>;
  /** One value after each answer; the first value has `skip` and the starting counts. */
  readonly results$: Observable<UserResults>;
  readonly music$: Observable<unknown>;
  /** The questions are over and the game is saved: whoever leaves now leaves no unfinished game behind. */
  readonly over$: Observable<void>;

  /** Classic games only. */
  readonly nextQuestion$?: Observable<Question>;
  /** Classic games only: the Vorl Slam challenges as the server has saved them; an empty list when it has not. */
  readonly vorlslamResults$?: Subject<unknown>;

  /** Games with a fixed list of questions: the list, again after each change. */
  readonly questions$?: BehaviorSubject<Question[]>;
  /** Games with a clock for each question: the time of a question ran out. */
  readonly questionEmpty$?: Subject<void>;
  /** Soundcheck family only: true starts the next question where the pupil does so by hand. */
  readonly advanceQuestion$?: BehaviorSubject<boolean>;
  /** Rises after answers and moves, so that a screen may draw again. */
  readonly refresh$?: BehaviorSubject<number>;
}
