import type { Question } from '#app/game/engine/questions/question';
import type { AnswerRecord } from '#app/game/engine/running/running-game';

/** A correct answer within so many milliseconds is suspicious. */
const suspiciousDelay = 300;
const suspiciousAnswers = 140;
/** Windows of game time in which answers are counted, in seconds. */
const cheatWindow = 30;
const recklessWindow = 11;
const recklessAnswers = 10;

/**
 * Judges an answer and marks its question accordingly.
 * @param tookMs milliseconds from the question's appearance to the answer
 */
export function processAnswer(question: Question, val: number, timeAnswered: number, tookMs: number): AnswerRecord {
  const correct = question.answer === Number(val);
  question.status = correct ? 'correct' : 'wrong';
  if (typeof question.downtime !== 'number' || Number.isNaN(question.downtime)) question.downtime = 0;
  return { correct, answerDelay: Math.max(0, tookMs - question.downtime), timeAnswered, val, question };
}

/** Notices when a game is answered faster than a person can. */
export class CheatRule {
  /** When the suspicious answers of the last 30 seconds were given, in seconds of game time. */
  private window: number[] = [];

  /** @returns true when this correct answer must stop the game */
  checkForCheats({ answerDelay, timeAnswered }: AnswerRecord): boolean {
    if (answerDelay > suspiciousDelay) return false;
    this.window = [...this.window, timeAnswered].filter((second) => second >= timeAnswered - cheatWindow);
    return this.window.length >= suspiciousAnswers;
  }
}

/** Notices when a game is answered carelessly. */
export class RecklessRule {
  /** The wrong answers of the last 11 seconds. */
  answers: AnswerRecord[] = [];

  /** @returns true when this wrong answer must stop the game */
  recklessCounter(record: AnswerRecord): boolean {
    this.answers = [...this.answers, record].filter(
      ({ timeAnswered }) => timeAnswered >= record.timeAnswered - recklessWindow,
    );
    return this.answers.length >= recklessAnswers;
  }
}

/** Seconds for each correct answer, with two decimals; "-" while there is no correct answer. */
export const speedOf = (seconds: number, correct: number): number | '-' =>
  correct ? Math.round((seconds / correct) * 100) / 100 : '-';
