export type { Direction, GigLevel } from '#app/core/domain/play/gig-level';

/** "*" asks for left × right and "/" for left ÷ right; "m" and "d" are the same with a missing number to find. */
export type Operator = '*' | '/' | 'm' | 'd';

export interface Question {
  left: number;
  right: number;
  operator: Operator;
  answer: number;
  /** When the question came on the screen: milliseconds, by the device's clock. */
  timestamp: number;
  status: 'pending' | 'correct' | 'wrong';
  /** Which of the two numbers is hidden; 0 when the result is asked for, and false in the Soundcheck family. */
  internal: 0 | 1 | 2 | false;
  /** Milliseconds that passed before the question could be answered. */
  downtime?: number;
  answerType?: 'keypress' | 'voice';
}

/** A fact that a practice game concentrates on. For a division, `left` is the dividend and `right` the divisor. */
export interface WeakestFact {
  left: number;
  right: number;
  operator: '*' | '/';
  /** How often the fact was answered in this game; set when the game ends. */
  answered?: number;
  /** Mean answer time in milliseconds, 0 when never answered. */
  heat?: number;
}
