export type { Direction, GigLevel } from '#app/core/domain/play/gig-level';

/** "*" left × right, "/" left ÷ right; "m" and "d" are their forms with a missing number. */
export type Operator = '*' | '/' | 'm' | 'd';

export interface Question {
  left: number;
  right: number;
  operator: Operator;
  answer: number;
  /** Milliseconds of the server-corrected clock when the question came on the screen. */
  timestamp: number;
  status: 'pending' | 'correct' | 'wrong';
  /** Which number a missing-number form hides, 0 for the plain forms; false in the Soundcheck family. */
  internal: 0 | 1 | 2 | false;
  /** Milliseconds that passed before the question could be answered. */
  downtime?: number;
  answerType?: 'keypress' | 'voice';
}

/** A fact that a practice game concentrates on. A division holds the dividend as `left`, the divisor as `right`. */
export interface WeakestFact {
  left: number;
  right: number;
  operator: '*' | '/';
  /** How often it was answered; counted when the game ends. */
  answered?: number;
  /** Mean answer time in milliseconds, 0 when never answered. */
  heat?: number;
}
